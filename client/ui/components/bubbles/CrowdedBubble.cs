namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Makes room for its neighbours in a <see cref="BubbleCrowd"/>, unless it stays. What it hangs on stays in any case.
/// </summary>
public sealed class CrowdedBubble : Component
{
    [Authored]
    bool _stays;
    BubbleCrowd _crowd;
    Vector2 _rest;

    /// <summary>Where in the crowd the bubble belongs.</summary>
    internal Vector2 Home { get; private set; }

    /// <summary>Where in the crowd there is room for it.</summary>
    internal Vector2 Place { get; set; }

    internal bool Stays => _stays;
    internal Vector2 Size => Object.Rect.Size;

    protected override void Created() => _rest = Object.Rect.AnchoredPosition;

    protected override void OnEnabled()
    {
        _crowd ??= Object.GetUp<BubbleCrowd>();
        _crowd?.Join(this);
    }

    protected override void OnDisabled() => _crowd?.Leave(this);

    internal void GoHome()
    {
        var place = _crowd.Transform.ToLocal(Transform.Position);
        Place = new Vector2(place.X, place.Y) - (Object.Rect.AnchoredPosition - _rest);
        Home = Place;
    }

    internal void Approach(float share)
    {
        var left = _rest + Place - Home - Object.Rect.AnchoredPosition;
        // What hardly moves any more comes to rest, and need not be drawn again.
        if (left != default)
            Object.Rect.AnchoredPosition += left.LengthSquared() < 0.25f ? left : left * share;
    }
}
