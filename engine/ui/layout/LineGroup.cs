namespace Korvo.Engine;

/// <summary>Arranges its children in a row or column. Each gets the size that it requests, or keeps its own.</summary>
/// <param name="mainAxis">0 for a row, 1 for a column.</param>
public abstract class LineGroup(int mainAxis) : LayoutGroup
{
    bool _fill;
    bool _stretch;

    /// <summary>Across the line: whether the children fill the height of a row, or the width of a column.</summary>
    public bool Fill
    {
        get => _fill;
        set => SetField(ref _fill, value);
    }

    /// <summary>
    /// Along the line: whether the children share the remaining width of a row, or height of a column, even if they are
    /// not flexible.
    /// </summary>
    public bool Stretch
    {
        get => _stretch;
        set => SetField(ref _stretch, value);
    }

    protected override LayoutSize MeasureAxis(int axis)
    {
        float length = 0;
        float flexible = 0;
        bool shrinks = false;
        foreach (var e in Elements)
        {
            var size = UiLayout.GetWantedSize(e, axis);
            length = axis == mainAxis ? length + size.Preferred : Math.Max(length, size.Preferred);
            // Not the sum, otherwise a group with more children would get more of its parent's space.
            flexible = Math.Max(flexible, size.Flexible);
            shrinks |= size.Shrinks;
        }
        if (axis == mainAxis && Elements.Count > 1)
            length += Spacing[axis] * (Elements.Count - 1);
        return new(length + Padding.Size[axis], flexible, shrinks);
    }

    public override void SetLayoutHorizontal() => PlaceElements(0);

    public override void SetLayoutVertical() => PlaceElements(1);

    void PlaceElements(int axis)
    {
        float availableLength = Rect.Size[axis] - Padding.Size[axis];
        if (axis == mainAxis)
            PlaceAlongLine(availableLength);
        else
            PlaceAcrossLine(availableLength);
    }

    void PlaceAcrossLine(float availableLength)
    {
        int axis = 1 - mainAxis;
        foreach (var e in Elements)
        {
            var wantedSize = UiLayout.GetWantedSize(e, axis);
            bool takesAll =
                _fill || wantedSize.Flexible > 0 || wantedSize.Shrinks && wantedSize.Preferred > availableLength;
            float size = takesAll ? availableLength : wantedSize.Preferred;
            PlaceElement(e, axis, GetStartOffset(axis, size), size);
        }
    }

    void PlaceAlongLine(float availableLength)
    {
        int axis = mainAxis;
        float needed = 0;
        float totalFlexible = 0;
        float shrinkable = 0;
        foreach (var e in Elements)
        {
            var wantedSize = GetSizeToPlace(e, axis);
            needed += wantedSize.Preferred;
            totalFlexible += wantedSize.Flexible;
            if (wantedSize.Shrinks)
                shrinkable += wantedSize.Preferred;
        }
        if (Elements.Count > 1)
            needed += Spacing[axis] * (Elements.Count - 1);

        // If there is too little space, elements that can shrink get less. Texts, for example, then use a smaller font.
        float missing = Math.Clamp(needed - availableLength, 0, shrinkable);
        float remaining = Math.Max(0, availableLength - needed);
        float usedLength = needed - missing;
        if (totalFlexible > 0)
            usedLength += remaining;

        float offset = GetStartOffset(axis, usedLength);
        foreach (var e in Elements)
        {
            var wantedSize = GetSizeToPlace(e, axis);
            float size = wantedSize.Preferred;
            if (totalFlexible > 0)
                size += remaining * wantedSize.Flexible / totalFlexible;
            if (wantedSize.Shrinks && missing > 0)
                size -= missing * wantedSize.Preferred / shrinkable;
            PlaceElement(e, axis, offset, size);
            offset += size + Spacing[axis];
        }
    }

    /// <summary>
    /// With <see cref="Stretch"/>, all children are flexible when they are placed. The group itself does not become
    /// flexible, so <see cref="MeasureAxis"/> does not use this.
    /// </summary>
    LayoutSize GetSizeToPlace(RectTransform element, int axis) =>
        UiLayout.GetWantedSize(element, axis, minFlexible: _stretch ? 1 : 0);
}
