namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>Arranges the elements of a carousel in cells of the same size.</summary>
public sealed class CarouselLayoutGrid : CarouselLayoutCells
{
    /// <summary>How many lines beyond each end of the view still have elements.</summary>
    const int MAX_OUT_OF_RANGE_GROUPS = 2;

    /// <summary>If true, later elements are drawn in front of earlier ones.</summary>
    [Unused]
    bool _isNeedUpdateSiblingIndex;

    /// <summary>Sets the paddings. They take effect when an element is positioned again.</summary>
    [Unused]
    public void SetPaddings(Margins newPaddings) => _paddings = newPaddings;

    protected override void UpdateContentSize() =>
        SetContentLength(
            Math.Max(GetLineCount(_elementsCount + _dummyCount) * Pitch[Axis] - _spacing[Axis], 0)
                + _paddings.Size[Axis]
        );

    public override void Add(RectTransform obj, int elementIndex)
    {
        _childrens.TryAdd(elementIndex, obj); // It may be there already, and only show another object.
        PutIntoCell(obj, GetGridPosition(elementIndex));
        UpdateAllChildrenSiblingIndex();
    }

    public override void RemoveAt(int elementIndex)
    {
        base.RemoveAt(elementIndex);
        UpdateAllChildrenSiblingIndex();
    }

    protected override void UpdateAllChildrenPositions()
    {
        foreach (var (index, child) in _childrens)
            PutIntoCell(child, GetGridPosition(index));
    }

    void UpdateAllChildrenSiblingIndex()
    {
        if (!_isNeedUpdateSiblingIndex)
            return;
        var order = ListPool<int>.Rent();
        order.AddRange(_childrens.Keys);
        order.Sort();
        for (int i = 0; i < order.Count; i++)
            _childrens[order[i]].SiblingIndex = i;
        ListPool<int>.Return(order);
    }

    public override (int From, int To) GetVisibleRange(Vector2 scrollPosition)
    {
        int firstWholeLine = (int)MathF.Ceiling(GetCorrectScrollValue(scrollPosition) / Pitch[Axis]);
        int cells = CellsInLine;
        int fromLine = firstWholeLine - MAX_OUT_OF_RANGE_GROUPS;
        int toLine = firstWholeLine + LinesInView + MAX_OUT_OF_RANGE_GROUPS;
        return (Math.Max(fromLine * cells, 0), Math.Min(toLine * cells, _elementsCount));
    }

    public override float GetScrollValueForElement(int elementIndex)
    {
        float hidden = ContentLength - ViewLength;
        if (hidden < 0)
            return 0;

        var cell = Corner.GetAnchoredPosition(GetGridPosition(elementIndex), Pitch, _paddings);
        var halfCell = _realElementSize / 2;
        if (!IsVertical)
        {
            // The content moves to the left, to negative values, to show its end.
            float middleX = cell.X + halfCell.X;
            return Math.Clamp(ViewLength / 2 - middleX, -hidden, 0);
        }

        // The distance of the cell from the top. A cell is positioned from the corner at which the list starts.
        bool startsAtTop = _aligment is Aligment.UpperLeft or Aligment.UpperRight;
        float middleY = startsAtTop ? halfCell.Y - cell.Y : ContentLength - cell.Y - halfCell.Y;
        return Math.Clamp(middleY - ViewLength / 2, 0, hidden);
    }
}
