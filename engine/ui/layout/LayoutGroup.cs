namespace Korvo.Engine;

using System.Numerics;

/// <summary>Arranges the active children of its rectangle.</summary>
public abstract class LayoutGroup : Component, ILayoutElement, ILayoutController
{
    Margins _padding;
    Vector2 _spacing;
    Align _align;

    public Margins Padding
    {
        get => _padding;
        set => SetField(ref _padding, value);
    }
    public Vector2 Spacing
    {
        get => _spacing;
        set => SetField(ref _spacing, value);
    }

    /// <summary>The alignment of the children if there is more space than they need.</summary>
    public Align Align
    {
        get => _align;
        set => SetField(ref _align, value);
    }

    protected RectTransform Rect => Object.Rect;

    /// <summary>The children that take part in the layout, collected by <see cref="Measure"/>.</summary>
    protected readonly List<RectTransform> Elements = [];
    LayoutSize _width;
    LayoutSize _height;

    protected void SetField<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkChanged();
    }

    public void Measure(int axis)
    {
        if (axis == 1)
        {
            _height = MeasureAxis(axis);
            return;
        }

        // The width is measured first, so the elements are collected here for both axes.
        Elements.Clear();
        foreach (var child in Transform.Children)
        {
            if (child is RectTransform rect && IsInLayout(rect.Object))
                Elements.Add(rect);
        }
        _width = MeasureAxis(axis);
    }

    static bool IsInLayout(SceneObject child) =>
        child.ActiveInHierarchy && child.GetComponent<LayoutElement>() is not { Enabled: true, IgnoreLayout: true };

    public LayoutSize GetSize(int axis) => axis == 0 ? _width : _height;

    protected abstract LayoutSize MeasureAxis(int axis);
    public abstract void SetLayoutHorizontal();
    public abstract void SetLayoutVertical();

    /// <summary>
    /// Returns the distance of the first element from the left or upper edge. It is negative if centred elements need more
    /// space than there is.
    /// </summary>
    protected float GetStartOffset(int axis, float neededLength)
    {
        float freeLength = Rect.Size[axis] - neededLength - _padding.Size[axis];
        float fraction = axis == 0 ? _align.GetHorizontalFraction() : _align.GetVerticalFraction();
        return (axis == 0 ? _padding.Left : _padding.Top) + freeLength * fraction;
    }

    /// <summary>Sets an element's size and its distance from the left (axis 0) or upper (axis 1) edge.</summary>
    protected static void PlaceElement(RectTransform element, int axis, float offset, float size)
    {
        Vector2 min = element.AnchorMin;
        Vector2 max = element.AnchorMax;
        Vector2 delta = element.SizeDelta;
        Vector2 position = element.AnchoredPosition;
        if (axis == 0)
        {
            min.X = 0;
            max.X = 0;
            delta.X = size;
            position.X = offset + size * element.Pivot.X;
        }
        else
        {
            min.Y = 1;
            max.Y = 1;
            delta.Y = size;
            position.Y = -offset - size * (1 - element.Pivot.Y);
        }
        element.AnchorMin = min;
        element.AnchorMax = max;
        element.SizeDelta = delta;
        element.AnchoredPosition = position;
    }

    protected override void OnEnabled() => MarkChanged();

    protected override void OnDisabled() => MarkChanged();

    protected override void RectChanged() => MarkChanged();

    protected void MarkChanged()
    {
        if (Object != null)
            UiLayout.MarkForLayout(Rect);
    }
}
