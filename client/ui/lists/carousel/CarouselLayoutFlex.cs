namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// A column of rows that are as high as their content, such as chat messages. Until the element of a row is measured,
/// the row has the height of a cell. If a row above the view changes its height, the visible rows stay in place.
/// </summary>
public sealed class CarouselLayoutFlex : CarouselLayoutCells
{
    const int ExtraRows = 8;

    /// <summary>How far beyond the view a row is still treated as near, in units.</summary>
    const float NearDistance = 100;

    /// <summary>Set by the carousel while it changes the scroll position itself.</summary>
    public bool IsHandControlled;

    /// <summary>Set by the carousel while it keeps the list at its end.</summary>
    public bool IsScolledToEnd;

    /// <summary>Set by the carousel while it keeps the list at its beginning.</summary>
    public bool IsScolledToBegin;

    /// <summary>The height of each row. Rows that were removed from the end of the list are kept.</summary>
    readonly List<float> _childrensSizes = [];

    /// <summary>The y-coordinate of each row's upper edge. It is negative, because y points upwards.</summary>
    readonly List<float> _childrensPositions = [];

    bool _hasUnmeasured;

    protected override void Frame()
    {
        base.Frame();
        if (!_hasUnmeasured)
            return;
        _hasUnmeasured = false;
        Rearrange();
    }

    protected override void UpdateContentSize()
    {
        float total = _paddings.Top;
        for (int i = 0; i < _elementsCount; i++)
        {
            bool isNewRow = i == _childrensSizes.Count;
            if (isNewRow)
            {
                _childrensSizes.Add(_realElementSize.Y); // Until its element is measured.
                _childrensPositions.Add(-total);
            }
            total += _childrensSizes[i] + (i + 1 < _elementsCount ? _spacing.Y : 0);
        }
        SetContentLength(total + _paddings.Bottom);
    }

    public override void Add(RectTransform obj, int elementIndex)
    {
        _childrens.TryAdd(elementIndex, obj); // It may be there already, and only show another object.
        MeasureRow(obj, elementIndex);
        UpdateContentSize();
        float shift = PlaceRows();
        UpdateContentPosition(shift);
    }

    /// <summary>
    /// Sets the height of a row from its <see cref="CustomLayoutElement"/> or, without one, from the layout of its
    /// element.
    /// </summary>
    void MeasureRow(RectTransform obj, int index)
    {
        Corner.ChangeChildrenPivot(obj);
        obj.SizeDelta = obj.SizeDelta with { X = _realElementSize.X };

        // Hidden elements have no layout. If there is one, all rows are measured in the next frame instead.
        _hasUnmeasured |= !obj.Object.ActiveInHierarchy;
        if (_hasUnmeasured)
            return;

        var pieces = obj.GetComponent<CustomLayoutElement>();
        if (pieces)
            pieces.Rebuild();
        else
            UiLayout.RebuildNow(obj);
        _childrensSizes[index] = pieces ? pieces.GetPrefferedSizes().Y : UiLayout.GetWantedSize(obj, 1).Preferred;
        obj.SizeDelta = obj.SizeDelta with { Y = _childrensSizes[index] };
    }

    protected override void UpdateAllChildrenPositions()
    {
        foreach (var (index, child) in _childrens)
            MeasureRow(child, index);
        UpdateContentSize();
        PlaceRows();
    }

    /// <summary>Returns how far the last row that begins in the view has moved down.</summary>
    float PlaceRows()
    {
        float position = -_paddings.Top;
        float shift = 0;
        float top = _rect.AnchoredPosition.Y;
        float bottom = top + ViewLength;
        for (int i = 0; i < _childrensSizes.Count; i++)
        {
            if (top <= -position && -position <= bottom)
                shift = _childrensPositions[i] - position;
            _childrensPositions[i] = position;
            position -= _childrensSizes[i] + _spacing.Y;
        }
        foreach (var (index, child) in _childrens)
            child.AnchoredPosition = new(_paddings.Left, _childrensPositions[index]);
        return shift;
    }

    void UpdateContentPosition(float shift)
    {
        float hidden = ContentLength - ViewLength;
        float y = _rect.AnchoredPosition.Y;
        if (IsScolledToEnd)
            y = hidden;
        else if (IsScolledToBegin || hidden < 0)
            y = 0;
        else if (IsHandControlled)
            y = Math.Clamp(y + shift, 0, hidden);
        else if (y > 0)
            y += shift; // Nothing is hidden above a list at its start, and it must stay there while it fills.
        _rect.AnchoredPosition = _rect.AnchoredPosition with { Y = y };
    }

    public override (int From, int To) GetVisibleRange(Vector2 scrollPosition)
    {
        int rows = LinesInView + ExtraRows;
        if (IsScolledToEnd)
            return (Math.Max(_elementsCount - rows, 0), _elementsCount);
        int first = IsScolledToBegin ? 0 : FindFirstNear(GetCorrectScrollValue(scrollPosition));
        return (Math.Max(first, 0), Math.Min(first + rows, _elementsCount));
    }

    int FindFirstNear(float scrolled)
    {
        for (int i = 0; i < _childrensPositions.Count; i++)
        {
            float rowTop = -_childrensPositions[i];
            float rowBottom = _childrensSizes[i] + rowTop;
            if (rowBottom >= scrolled - NearDistance && rowTop <= scrolled + ViewLength + NearDistance)
                return i;
        }
        return -1;
    }

    public override (int First, int Last) GetElementsInViewport(Vector2 scrollPosition)
    {
        float top = GetCorrectScrollValue(scrollPosition);
        float bottom = top + ViewLength;
        int first = _childrensPositions.Count - 1;
        int last = 0;
        for (int i = 0; i < _childrensPositions.Count; i++)
        {
            float rowTop = -_childrensPositions[i];
            float rowBottom = _childrensSizes[i] + rowTop;
            bool isVisible = rowTop < bottom && rowBottom > top;
            if (!isVisible)
                continue;
            first = Math.Min(first, i);
            last = i;
        }
        return (first, last);
    }

    public override float GetScrollValueForElement(int elementIndex) =>
        Math.Clamp(
            _childrensSizes[elementIndex] / 2 - _childrensPositions[elementIndex] - ViewLength / 2,
            0,
            Math.Max(0, ContentLength - ViewLength)
        );
}
