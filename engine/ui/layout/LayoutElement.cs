namespace Korvo.Engine;

/// <summary>Overrides the size that the object's other components request. Negative values have no effect.</summary>
public sealed class LayoutElement : Component, ILayoutElement
{
    float _preferredWidth = -1;
    float _preferredHeight = -1;
    float _flexibleWidth = -1;
    float _flexibleHeight = -1;
    float _minWidth;
    float _minHeight;
    bool _ignoreLayout;

    public float PreferredWidth
    {
        get => _preferredWidth;
        set => SetField(ref _preferredWidth, value);
    }
    public float PreferredHeight
    {
        get => _preferredHeight;
        set => SetField(ref _preferredHeight, value);
    }

    /// <summary>The minimum width to request, even if a smaller one is preferred.</summary>
    public float MinWidth
    {
        get => _minWidth;
        set => SetField(ref _minWidth, value);
    }
    public float MinHeight
    {
        get => _minHeight;
        set => SetField(ref _minHeight, value);
    }

    /// <summary>The share of the remaining space.</summary>
    public float FlexibleWidth
    {
        get => _flexibleWidth;
        set => SetField(ref _flexibleWidth, value);
    }
    public float FlexibleHeight
    {
        get => _flexibleHeight;
        set => SetField(ref _flexibleHeight, value);
    }

    /// <summary>If true, the layout group above ignores this object, which keeps its position.</summary>
    public bool IgnoreLayout
    {
        get => _ignoreLayout;
        set => SetField(ref _ignoreLayout, value);
    }

    // UiLayout reads the minimum size directly, because only this component has one.
    public LayoutSize GetSize(int axis) =>
        axis == 0 ? new(_preferredWidth, _flexibleWidth) : new(_preferredHeight, _flexibleHeight);

    void SetField<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkChanged();
    }

    protected override void OnEnabled() => MarkChanged();

    protected override void OnDisabled() => MarkChanged();

    void MarkChanged()
    {
        if (Object?.Rect is { } rect)
            UiLayout.MarkForLayout(rect);
    }
}
