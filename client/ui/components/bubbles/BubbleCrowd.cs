namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Keeps the bubbles below it side by side where people stand close together, so that each can be read and tapped.
/// </summary>
public sealed class BubbleCrowd : Component
{
    const float Gap = 6;
    const float Pace = 8;

    /// <summary>From left to right, by where they belong, so that they do not change sides without need.</summary>
    readonly List<CrowdedBubble> _bubbles = [];

    /// <summary>Those whose place is certain.</summary>
    readonly List<CrowdedBubble> _placed = [];

    internal void Join(CrowdedBubble bubble) => _bubbles.Add(bubble);

    internal void Leave(CrowdedBubble bubble) => _bubbles.Remove(bubble);

    protected override void LateFrame()
    {
        _placed.Clear();
        foreach (var bubble in _bubbles)
        {
            bubble.GoHome();
            if (bubble.Stays)
                _placed.Add(bubble);
        }
        Sort();
        float share = MathF.Min(1, Clock.UnscaledDelta * Pace);
        foreach (var bubble in _bubbles)
        {
            if (bubble.Stays)
                continue;
            bubble.Place = bubble.Home with { X = NearestRoom(bubble) };
            bubble.Approach(share);
            _placed.Add(bubble);
        }
    }

    // Hardly anybody overtakes another from one frame to the next.
    void Sort()
    {
        for (int i = 1; i < _bubbles.Count; i++)
        for (int j = i; j > 0 && _bubbles[j].Home.X < _bubbles[j - 1].Home.X; j--)
            (_bubbles[j], _bubbles[j - 1]) = (_bubbles[j - 1], _bubbles[j]);
    }

    /// <summary>At home, or right beside one of those who have their place.</summary>
    float NearestRoom(CrowdedBubble bubble)
    {
        float home = bubble.Home.X;
        if (IsRoom(bubble, home))
            return home;
        float nearest = float.PositiveInfinity;
        foreach (var other in _placed)
        {
            float distance = (bubble.Size.X + other.Size.X) / 2 + Gap;
            Try(other.Place.X - distance);
            Try(other.Place.X + distance);
        }
        return nearest;

        void Try(float x)
        {
            if (MathF.Abs(x - home) < MathF.Abs(nearest - home) && IsRoom(bubble, x))
                nearest = x;
        }
    }

    bool IsRoom(CrowdedBubble bubble, float x)
    {
        foreach (var other in _placed)
        {
            var away = Vector2.Abs(new Vector2(x, bubble.Home.Y) - other.Place);
            var needed = (bubble.Size + other.Size) / 2 + new Vector2(Gap);
            if (away.X < needed.X - 0.5f && away.Y < needed.Y)
                return false;
        }
        return true;
    }
}
