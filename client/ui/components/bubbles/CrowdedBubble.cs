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
    Vector2 _rest;
    bool _isPointedAt;

    /// <summary>The pointer's position when it last left the bubble, in pixels.</summary>
    Vector2 _lostAt;

    /// <summary>Where the bubble belongs, in the crowd's coordinates.</summary>
    internal Vector2 Home { get; private set; }

    /// <summary>Where the bubble is now, in the crowd's coordinates.</summary>
    internal Vector2 Here => Home + Object.Rect.AnchoredPosition - _rest;

    /// <summary>The free place that the bubble moves to, in the crowd's coordinates.</summary>
    internal Vector2 Place { get; set; }

    /// <summary>
    /// Whether the bubble keeps its position. One under the pointer does, because the player may be about to tap it.
    /// </summary>
    internal bool Stays => _stays || _isPointedAt;
    internal Vector2 Size => Object.Rect.Size;

    /// <summary>The size of the area that other bubbles must not cover.</summary>
    internal Vector2 Room { get; private set; }

    protected override void Created() => _rest = Object.Rect.AnchoredPosition;

    protected override void OnEnabled()
    {
        _crowd ??= Object.GetComponentInParent<BubbleCrowd>();
        _crowd?.Join(this);
    }

    protected override void OnDisabled()
    {
        _isPointedAt = false;
        _crowd?.Leave(this);
    }

    // A bubble can move out from under a pointer that rests. When it moves back there, it is not held again, or it
    // would jerk.
    public void OnPointerEnter(PointerEvent e) => _isPointedAt = e.Position != _lostAt;

    public void OnPointerExit(PointerEvent e)
    {
        _isPointedAt = false;
        _lostAt = e.Position;
    }

    internal void GoHome()
    {
        var place = _crowd.Transform.ToLocal(Transform.Position);
        Home = new Vector2(place.X, place.Y) - (Object.Rect.AnchoredPosition - _rest);
        Place = Stays ? Here : Home;
        Room = Size - new Vector2(2 * _margin);
    }

    internal void Approach(float step)
    {
        var left = _rest + Place - Home - Object.Rect.AnchoredPosition;
        // Do not set the position again when the bubble has arrived, because that would redraw it.
        if (left != default)
            Object.Rect.AnchoredPosition += left.Length() <= step ? left : Vector2.Normalize(left) * step;
    }
}
