namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// A speech bubble that moves aside for its neighbours in a <see cref="BubbleCrowd"/>, unless it is fixed. Only the
/// bubble moves, not its parent.
/// </summary>
public sealed class CrowdedBubble : Component, IPointerEnter, IPointerExit
{
    [Authored]
    bool _stays;

    /// <summary>
    /// How far the area that reacts to taps extends beyond the drawn bubble. Bubbles may overlap by this much.
    /// </summary>
    [Authored]
    float _margin;
    BubbleCrowd _crowd;
    Vector2 _defaultPosition;
    bool _isHovered;

    /// <summary>The pointer's position when it last left the bubble, in pixels.</summary>
    Vector2 _lastPointerPosition;

    /// <summary>The bubble's position when nothing is in its way, in the crowd's coordinates.</summary>
    internal Vector2 Home { get; private set; }

    /// <summary>Where the bubble is now, in the crowd's coordinates.</summary>
    internal Vector2 CurrentPlace => Home + Object.Rect.AnchoredPosition - _defaultPosition;

    /// <summary>The free position that the bubble moves to, in the crowd's coordinates.</summary>
    internal Vector2 Place { get; set; }

    /// <summary>
    /// Whether the bubble keeps its position. This is also true while the pointer is over the bubble, because the
    /// player may be about to tap it.
    /// </summary>
    internal bool IsFixed => _stays || _isHovered;
    internal Vector2 Size => Object.Rect.Size;

    /// <summary>The size without the margin. Other bubbles must not cover this area.</summary>
    internal Vector2 DrawnSize { get; private set; }

    protected override void Created() => _defaultPosition = Object.Rect.AnchoredPosition;

    protected override void OnEnabled()
    {
        _crowd ??= Object.GetComponentInParent<BubbleCrowd>();
        _crowd?.AddBubble(this);
    }

    protected override void OnDisabled()
    {
        _isHovered = false;
        _crowd?.RemoveBubble(this);
    }

    // A bubble can move away from a resting pointer and back again. It must not stop then, because it would jerk.
    public void OnPointerEnter(PointerEvent e) => _isHovered = e.Position != _lastPointerPosition;

    public void OnPointerExit(PointerEvent e)
    {
        _isHovered = false;
        _lastPointerPosition = e.Position;
    }

    internal void UpdateHomeAndSize()
    {
        var position = _crowd.Transform.ToLocal(Transform.Position);
        var displacement = Object.Rect.AnchoredPosition - _defaultPosition;
        Home = position.AsVector2() - displacement;
        Place = IsFixed ? CurrentPlace : Home;

        DrawnSize = Size - new Vector2(2 * _margin);
    }

    internal void MoveToTarget(float maxDistance)
    {
        var target = _defaultPosition + Place - Home;
        var movement = target - Object.Rect.AnchoredPosition;
        if (movement == default)
            return; // Setting the same position would redraw the bubble.

        if (movement.Length() > maxDistance)
            movement = Vector2.Normalize(movement) * maxDistance;
        Object.Rect.AnchoredPosition += movement;
    }
}
