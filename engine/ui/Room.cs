namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Gives its part of the interface as much room as it needs, by scaling it down where the parent is too small. Also
/// updates the <see cref="PortraitPlacement"/>s in this part when the window has become taller than wide, or the reverse.
/// </summary>
public sealed class Room : Component
{
    Vector2 _needed = UiSpace.ReferenceSize;
    Vector2? _neededInPortrait;
    bool _isPortrait;

    /// <summary>The minimum size at which nothing overlaps.</summary>
    [Authored("room")]
    public Vector2 Needed
    {
        get => _needed;
        set
        {
            _needed = value;
            UpdateScale();
        }
    }

    /// <summary>
    /// The minimum size in a portrait window, which templates call tall. Objects can have other positions there
    /// (<see cref="PortraitPlacement"/>). If null, <see cref="Needed"/> is used.
    /// </summary>
    [Authored("tallRoom")]
    public Vector2? NeededInPortrait
    {
        get => _neededInPortrait;
        set
        {
            _neededInPortrait = value;
            UpdateScale();
        }
    }

    protected override void Created() => UpdateToWindow();

    // UpdateScale resizes this rectangle, too. The second call changes nothing, because only the parent's size counts.
    protected override void RectChanged() => UpdateToWindow();

    void UpdateToWindow()
    {
        UpdateScale();
        UpdatePortraitPlacements();
    }

    void UpdateScale()
    {
        var rect = Object?.Rect;
        if (rect?.Parent is not RectTransform parent)
            return;

        var needed = _needed;
        if (UiSpace.IsPortrait && _neededInPortrait != null)
            needed = _neededInPortrait.Value;
        float scaleToFit = MathF.Min(parent.Width / needed.X, parent.Height / needed.Y);
        float scale = MathF.Min(1, scaleToFit);
        if (scale <= 0)
            return;

        // The anchors make the rectangle larger by as much as the scale makes it smaller, so it still fills the parent.
        rect.LocalScale = new(scale);
        rect.AnchorMin = new(0.5f - 0.5f / scale);
        rect.AnchorMax = new(0.5f + 0.5f / scale);
    }

    void UpdatePortraitPlacements()
    {
        if (_isPortrait == UiSpace.IsPortrait)
            return;
        _isPortrait = UiSpace.IsPortrait;
        foreach (var part in Object.GetComponentsInChildren<PortraitPlacement>())
            part.UpdatePlacement();
    }
}
