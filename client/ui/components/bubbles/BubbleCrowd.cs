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
        foreach (var bubble in _bubbles)
            bubble.GoHome();
        Sort();
        _placed.Clear();
        foreach (var bubble in _bubbles)
            if (bubble.Stays || IsRoom(bubble, bubble.Home, _bubbles))
                _placed.Add(bubble);
        float share = MathF.Min(1, Clock.UnscaledDelta * Pace);
        foreach (var bubble in _bubbles)
        {
            if (bubble.Stays)
                continue;
            if (!_placed.Contains(bubble))
            {
                bubble.Place = NearestRoom(bubble);
                _placed.Add(bubble);
            }
            bubble.Approach(share);
        }
    }

    // Hardly anybody overtakes another from one frame to the next.
    void Sort()
    {
        for (int i = 1; i < _bubbles.Count; i++)
        for (int j = i; j > 0 && _bubbles[j].Home.X < _bubbles[j - 1].Home.X; j--)
            (_bubbles[j], _bubbles[j - 1]) = (_bubbles[j - 1], _bubbles[j]);
    }

    /// <summary>At home, or right beside or above one of those who have their place.</summary>
    Vector2 NearestRoom(CrowdedBubble bubble)
    {
        var home = bubble.Home;
        if (IsRoom(bubble, home, _placed))
            return home;
        var here = bubble.Here;
        var nearest = new Vector2(float.PositiveInfinity);
        float least = float.PositiveInfinity;
        foreach (var other in _placed)
        {
            var distance = (bubble.Size + other.Size) / 2 + new Vector2(Gap);
            Try(home with { X = other.Place.X - distance.X });
            Try(home with { X = other.Place.X + distance.X });
            Try(home with { Y = other.Place.Y + distance.Y });
        }
        return nearest;

        // The way there counts too, so that nobody changes sides for a small gain.
        void Try(Vector2 place)
        {
            float distance = Vector2.Distance(place, home) + Vector2.Distance(place, here);
            if (distance >= least || !IsRoom(bubble, place, _placed))
                return;
            nearest = place;
            least = distance;
        }
    }

    static bool IsRoom(CrowdedBubble bubble, Vector2 place, List<CrowdedBubble> others)
    {
        foreach (var other in others)
        {
            if (other == bubble)
                continue;
            var away = Vector2.Abs(place - other.Place);
            var needed = (bubble.Size + other.Size) / 2 + new Vector2(Gap - 0.5f);
            if (away.X < needed.X && away.Y < needed.Y)
                return false;
        }
        return true;
    }
}
