namespace Korvo.Engine;

/// <summary>
/// Shows which part of a list is visible, and scrolls the list when it is dragged. Hidden while the whole list is
/// visible.
/// </summary>
public sealed class ScrollBar : Component, IPointerDown, IBeginDrag, IDrag
{
    const float MinThumbLength = 0.08f;

    /// <summary>As a fraction of the bar.</summary>
    float _thumbLength = 1;

    public ScrollView View { get; set; }

    /// <summary>The movable part of the bar. Its position and length show which part of the list is visible.</summary>
    public RectTransform Thumb { get; set; }

    protected override void Started()
    {
        if (View)
            View.Changed += _ => UpdateThumb();
    }

    protected override void LateFrame()
    {
        if (View)
            UpdateThumb();
    }

    void UpdateThumb()
    {
        float window = View.VisibleRect.Height;
        float content = View.Content.Height;
        bool isNeeded = content > window + 0.5f;
        Thumb.Object.SetActive(isNeeded);
        if (Object.Graphic is { } track)
            track.Enabled = isNeeded;
        if (!isNeeded)
            return;

        _thumbLength = Math.Max(MinThumbLength, window / content);
        float low = (1 - _thumbLength) * Math.Clamp(View.NormalizedPosition.Y, 0, 1);
        Thumb.AnchorMin = new(0, low);
        Thumb.AnchorMax = new(1, low + _thumbLength);
    }

    public void OnPointerDown(PointerEvent e) => ScrollToPointer(e);

    public void OnBeginDrag(PointerEvent e) => ScrollToPointer(e);

    public void OnDrag(PointerEvent e) => ScrollToPointer(e);

    void ScrollToPointer(PointerEvent e)
    {
        var bar = Object.Rect;
        bool hasNoThumbYet = _thumbLength >= 1;
        if (!View || !View.AcceptsInput || hasNoThumbYet || !bar.TryGetLocalPoint(e.Position, out var pointer))
            return;

        // Moves the middle of the thumb to the pointer.
        float middle = (pointer.Y - bar.LocalRect.Bottom) / bar.Height;
        float scrollPosition = (middle - _thumbLength / 2) / (1 - _thumbLength);
        View.StopMovement();
        View.NormalizedPosition = View.NormalizedPosition with { Y = Math.Clamp(scrollPosition, 0, 1) };
    }
}
