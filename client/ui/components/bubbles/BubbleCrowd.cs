namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Moves the speech bubbles below it apart where citizens stand close together, so that each bubble can be read and
/// tapped.
/// </summary>
public sealed class BubbleCrowd : Component
{
    const float Gap = 1;

    /// <summary>
    /// The speed of the bubbles, in units per second. It is low enough for the player to tap a moving bubble.
    /// </summary>
    const float Speed = 120;

    /// <summary>
    /// When a new position is chosen for a bubble, positions far from the current one are rated worse, but by no more
    /// than this. Without the limit, a bubble would stay behind when its citizen walks away.
    /// </summary>
    const float MaxMoveCost = 48;

    /// <summary>
    /// Sorted by <see cref="CrowdedBubble.Home"/> from left to right, so that bubbles do not swap sides without need.
    /// </summary>
    readonly List<CrowdedBubble> _bubbles = [];

    /// <summary>The bubbles that already have a position in this frame.</summary>
    readonly List<CrowdedBubble> _placed = [];

    internal void AddBubble(CrowdedBubble bubble) => _bubbles.Add(bubble);

    internal void RemoveBubble(CrowdedBubble bubble) => _bubbles.Remove(bubble);

    protected override void LateFrame()
    {
        foreach (var bubble in _bubbles)
            bubble.UpdateHome();
        SortBubbles();
        _placed.Clear();
        foreach (var bubble in _bubbles)
            if (bubble.IsFixed || IsFree(bubble, bubble.Home, _bubbles))
                _placed.Add(bubble);
        float step = Clock.UnscaledDelta * Speed;
        foreach (var bubble in _bubbles)
        {
            if (bubble.IsFixed)
                continue;
            if (!_placed.Contains(bubble))
            {
                bubble.Place = FindNearestFreePlace(bubble);
                _placed.Add(bubble);
            }
            bubble.MoveToTarget(step);
        }
    }

    // Uses an insertion sort, which is fast here, because the order hardly ever changes from one frame to the next.
    void SortBubbles()
    {
        for (int i = 1; i < _bubbles.Count; i++)
        for (int j = i; j > 0 && _bubbles[j].Home.X < _bubbles[j - 1].Home.X; j--)
            (_bubbles[j], _bubbles[j - 1]) = (_bubbles[j - 1], _bubbles[j]);
    }

    /// <summary>
    /// Returns the bubble's home if it is free, otherwise the nearest free position beside or above the placed bubbles.
    /// </summary>
    Vector2 FindNearestFreePlace(CrowdedBubble bubble)
    {
        var home = bubble.Home;
        if (IsFree(bubble, home, _placed))
            return home;
        var here = bubble.CurrentPlace;
        var nearest = home;
        float least = float.PositiveInfinity;
        TryColumn(home.X);
        foreach (var other in _placed)
        {
            float away = Distance(bubble, other).X;
            TryColumn(other.Place.X - away);
            TryColumn(other.Place.X + away);
        }
        return nearest;

        void TryColumn(float x)
        {
            if (MathF.Abs(x - home.X) >= least)
                return;
            TryPlace(new(x, home.Y));
            foreach (var other in _placed)
                TryPlace(new(x, other.Place.Y + Distance(bubble, other).Y));
        }

        // Also rates the distance from the current position, so that bubbles do not swap sides for a small gain.
        void TryPlace(Vector2 place)
        {
            float distance = Vector2.Distance(place, home) + MathF.Min(Vector2.Distance(place, here), MaxMoveCost);
            if (distance >= least || !IsFree(bubble, place, _placed))
                return;
            nearest = place;
            least = distance;
        }
    }

    /// <summary>
    /// The least distance between the centres of two bubbles: X if they are side by side, Y if one is above the other.
    /// </summary>
    static Vector2 Distance(CrowdedBubble one, CrowdedBubble other) =>
        (one.RequiredSize + other.RequiredSize) / 2 + new Vector2(Gap);

    static bool IsFree(CrowdedBubble bubble, Vector2 place, List<CrowdedBubble> others)
    {
        foreach (var other in others)
        {
            if (other == bubble)
                continue;
            var away = Vector2.Abs(place - other.Place);
            var needed = Distance(bubble, other) - new Vector2(0.5f);
            if (away.X < needed.X && away.Y < needed.Y)
                return false;
        }
        return true;
    }
}
