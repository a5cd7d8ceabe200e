namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Makes room for its neighbours in a <see cref="BubbleCrowd"/>, unless it stays. What it hangs on stays in any case.
/// </summary>
public sealed class CrowdedBubble : Component, IPointerEnter, IPointerExit
{
    [Authored]
    bool _stays;

    /// <summary>How far it can be tapped beyond what is drawn. So far it may lie over others.</summary>
    [Authored]
    float _margin;
    BubbleCrowd _crowd;
    Vector2 _rest;
    bool _isPointedAt;

    /// <summary>Where the pointer was when it lost the bubble, in pixels.</summary>
    Vector2 _lostAt;

    /// <summary>Where in the crowd the bubble belongs.</summary>
    internal Vector2 Home { get; private set; }

    /// <summary>Where in the crowd it is seen now.</summary>
    internal Vector2 Here => Home + Object.Rect.AnchoredPosition - _rest;

    /// <summary>Where in the crowd there is room for it.</summary>
    internal Vector2 Place { get; set; }

    /// <summary>Whoever points at one is about to tap it.</summary>
    internal bool Stays => _stays || _isPointedAt;
    internal Vector2 Size => Object.Rect.Size;

    /// <summary>What it needs for itself.</summary>
    internal Vector2 Room { get; private set; }

    protected override void Created() => _rest = Object.Rect.AnchoredPosition;

    protected override void OnEnabled()
    {
        _crowd ??= Object.GetUp<BubbleCrowd>();
        _crowd?.Join(this);
    }

    protected override void OnDisabled()
    {
        _isPointedAt = false;
        _crowd?.Leave(this);
    }

    // One that walks out from under a resting pointer is not held again when it swings back, or it would jerk.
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
        // One that has arrived need not be drawn again.
        if (left != default)
            Object.Rect.AnchoredPosition += left.Length() <= step ? left : Vector2.Normalize(left) * step;
    }
}
