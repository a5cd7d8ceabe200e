namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Calculates the positions of elements that are arranged from one corner. Right corners mirror x, lower corners mirror
/// y.
/// </summary>
/// <param name="corner">The corner as a pivot: (0, 0) is the lower left, (1, 1) the upper right.</param>
public abstract class AligmentLogicBase(Vector2 corner)
{
    /// <summary>The direction from one column or row to the next.</summary>
    readonly Vector2 _direction = Vector2.One - 2 * corner;

    public void ChangeChildrenPivot(RectTransform obj)
    {
        obj.AnchorMax = corner;
        obj.AnchorMin = corner;
        obj.Pivot = corner;
    }

    /// <param name="elementSize">The distance from one cell to the next, including the gap.</param>
    public Vector2 GetAnchoredPosition((int Row, int Column) gridPosition, Vector2 elementSize, Margins paddings)
    {
        float paddingX = corner.X == 0 ? paddings.Left : paddings.Right;
        float paddingY = corner.Y == 0 ? paddings.Bottom : paddings.Top;
        var cell = new Vector2(gridPosition.Column, gridPosition.Row);
        return _direction * (cell * elementSize + new Vector2(paddingX, paddingY));
    }

    public Vector2 GetNextRow(RectTransform prevObj, RectTransform obj, Vector2 space) =>
        new(0, prevObj.AnchoredPosition.Y + _direction.Y * (prevObj.Height + space.Y));

    public Vector2 GetNextColumn(RectTransform prevObj, RectTransform obj, Vector2 space) =>
        new(prevObj.AnchoredPosition.X + _direction.X * (prevObj.Width + space.X), 0);

    public Vector2 GetPrevRow(RectTransform prevObj, RectTransform obj, Vector2 space) =>
        new(0, prevObj.AnchoredPosition.Y - _direction.Y * (obj.Height + space.Y));

    public Vector2 GetPrevColumn(RectTransform prevObj, RectTransform obj, Vector2 space) =>
        new(prevObj.AnchoredPosition.X - _direction.X * (obj.Width + space.X), 0);
}

sealed class AligmentLogicUpperLeft() : AligmentLogicBase(new(0, 1));

sealed class AligmentLogicUpperRight() : AligmentLogicBase(new(1, 1));

sealed class AligmentLogicLowerLeft() : AligmentLogicBase(new(0, 0));

sealed class AligmentLogicLowerRight() : AligmentLogicBase(new(1, 0));
