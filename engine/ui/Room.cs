namespace Korvo.Engine;

using System.Numerics;

/// <summary>Scales its part of the interface down where the parent is smaller than <see cref="Needed"/>.</summary>
public sealed class Room : Component
{
    Vector2 _needed = UiSpace.ReferenceSize;
    Vector2? _neededWhenTall;
    bool _isTall;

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
    /// The minimum size in a portrait window, where objects can have other positions (<see cref="PortraitPlacement"/>).
    /// If null, <see cref="Needed"/> is used.
    /// </summary>
    [Authored("tallRoom")]
    public Vector2? NeededWhenTall
    {
        get => _neededWhenTall;
        set
        {
            _neededWhenTall = value;
            UpdateScale();
        }
    }

    protected override void Created() => UpdateScale();

    protected override void RectChanged() => UpdateScale();

    void UpdateScale()
    {
        if (Object?.Rect is not { Parent: RectTransform parent } rect)
            return;
        var needed = UiSpace.IsPortrait && _neededWhenTall is { } tall ? tall : _needed;
        float scale = MathF.Min(1, MathF.Min(parent.Width / needed.X, parent.Height / needed.Y));
        if (scale <= 0)
            return;
        rect.LocalScale = new(scale);
        rect.AnchorMin = new(0.5f - 0.5f / scale);
        rect.AnchorMax = new(0.5f + 0.5f / scale);
        if (_isTall == UiSpace.IsPortrait)
            return;
        _isTall = UiSpace.IsPortrait;
        foreach (var part in Object.GetComponentsInChildren<PortraitPlacement>())
            part.UpdatePlacement();
    }
}
