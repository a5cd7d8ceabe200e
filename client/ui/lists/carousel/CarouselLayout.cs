namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Arranges the elements of a carousel in a column or a row. The elements can differ in size.</summary>
public sealed class CarouselLayout : CarouselLayoutAbstract
{
    public enum LayoutType
    {
        Vertical = 0,
        Horizontal = 1,
    }

    [Unused]
    LayoutType _type;

    Vector2 GetPositionAfter(RectTransform neighbour, RectTransform obj) =>
        _type == LayoutType.Vertical
            ? Corner.GetNextRow(neighbour, obj, _spacing)
            : Corner.GetNextColumn(neighbour, obj, _spacing);

    Vector2 GetPositionBefore(RectTransform neighbour, RectTransform obj) =>
        _type == LayoutType.Vertical
            ? Corner.GetPrevRow(neighbour, obj, _spacing)
            : Corner.GetPrevColumn(neighbour, obj, _spacing);

    public override void AddToLast(RectTransform lastRect) =>
        Insert(Children.Count, lastRect, Children.Count == 0 ? default : GetPositionAfter(Children[^1], lastRect));

    public override void AddToFirst(RectTransform firstRect) =>
        Insert(
            0,
            firstRect,
            Children.Count == 0 ? firstRect.AnchoredPosition : GetPositionBefore(Children[0], firstRect)
        );

    void Insert(int index, RectTransform obj, Vector2 position)
    {
        Corner.ChangeChildrenPivot(obj);
        obj.AnchoredPosition = position;
        Children.Insert(index, obj);
    }

    public override void RemoveFirst() => Children.RemoveAt(0);

    public override void RemoveLast() => Children.RemoveAt(Children.Count - 1);

    /// <summary>
    /// Moves the elements after one has changed its size. Usually, all elements behind it move. But if it is the first
    /// element and the list was scrolled, only this element moves, so that the others stay where they are.
    /// </summary>
    public override void RefreshObjects(RectTransform changedObj)
    {
        if (Children.Count < 2)
            return;

        // The first object of the list is always at the origin.
        bool isAtStart = Children[0].AnchoredPosition.LengthSquared() < 1e-10f;
        if (changedObj == Children[0] && !isAtStart)
        {
            changedObj.AnchoredPosition = GetPositionBefore(Children[1], changedObj);
            return;
        }
        for (int i = 1; i < Children.Count; i++)
            Children[i].AnchoredPosition = GetPositionAfter(Children[i - 1], Children[i]);
    }

    public override Vector2 GetMargin()
    {
        if (Children.Count == 0)
            return default;

        // The area that the elements cover. The height is negative if the column runs upwards. If it runs downwards,
        // the height is only the space between the first and the last element.
        var first = Children[0].AnchoredPosition;
        var last = Children[^1].AnchoredPosition;
        float width = last.X + Children[^1].Width - first.X;
        float height = first.Y - last.Y - Children[^1].Height;
        return new(width, height);
    }
}
