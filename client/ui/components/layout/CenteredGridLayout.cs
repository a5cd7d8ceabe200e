namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>A grid that aligns its last line separately, so that an incomplete last line can be centred.</summary>
public sealed class CenteredGridLayout : Grid
{
    // Both layout passes set both coordinates, because the row or column of a cell can depend on the height of the
    // grid.
    protected override void PlaceCells(int axis)
    {
        int count = Elements.Count;
        int along = StartAxis == GridAxis.Horizontal ? 0 : 1;
        if (count == 0)
            return;
        int perLine = GetMaxCount(along, count);
        int inLast = (count - 1) % perLine + 1;
        var cells = Vector2.Zero;
        cells[along] = Math.Min(perLine, count);
        cells[1 - along] = Math.Min(GetMaxCount(1 - along, count), (count + perLine - 1) / perLine);
        for (int i = 0; i < count; i++)
        {
            Vector2 at = default;
            Vector2 aligned = cells;
            at[along] = i % perLine;
            at[1 - along] = i / perLine;
            if (StartCorner is GridCorner.UpperRight or GridCorner.LowerRight)
                at.X = cells.X - 1 - at.X;
            if (StartCorner is GridCorner.LowerLeft or GridCorner.LowerRight)
                at.Y = cells.Y - 1 - at.Y;
            if (i >= count - inLast)
                aligned[along] = inLast;
            // The first cell ignores the horizontal alignment, because the grid should be exactly as wide as its lines.
            var start = new Vector2(
                i == 0 ? GetPadding(0) : GetStartOffset(0, GetNeededLength(0, (int)aligned.X)),
                GetStartOffset(1, GetNeededLength(1, (int)aligned.Y))
            );
            var place = start + at * (CellSize + Spacing);
            PlaceElement(Elements[i], 0, place.X, CellSize.X);
            PlaceElement(Elements[i], 1, place.Y, CellSize.Y);
        }
    }

    /// <summary>The maximum number of columns (axis 0) or rows (axis 1).</summary>
    int GetMaxCount(int axis, int count)
    {
        if (Constraint == (axis == 0 ? GridConstraint.FixedColumnCount : GridConstraint.FixedRowCount))
            return FixedCount;
        if (Constraint != GridConstraint.Flexible)
            return (count + FixedCount - 1) / FixedCount;
        float step = CellSize[axis] + Spacing[axis];
        return step <= 0
            ? count
            : Math.Max(1, (int)((Rect.Size[axis] - GetPadding(axis) + Spacing[axis] + 0.001f) / step));
    }
}
