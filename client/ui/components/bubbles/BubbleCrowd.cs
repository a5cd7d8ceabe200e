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

    /// <summary>Keeps a rounding error from making two bubbles overlap that are right next to each other.</summary>
    const float Tolerance = 0.5f;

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
            bubble.UpdateHomeAndSize();
        SortBubbles();

        // Bubbles that nothing overlaps at home stay there. The others then move aside for them.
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

        var currentPlace = bubble.CurrentPlace;
        var bestPlace = home;
        float lowestCost = float.PositiveInfinity;
        TryColumn(home.X);
        foreach (var other in _placed)
        {
            float distance = GetMinDistance(bubble, other).X;
            TryColumn(other.Place.X - distance);
            TryColumn(other.Place.X + distance);
        }
        return bestPlace;

        void TryColumn(float x)
        {
            if (MathF.Abs(x - home.X) >= lowestCost)
                return;
            TryPlace(new(x, home.Y));
            foreach (var other in _placed)
                TryPlace(new(x, other.Place.Y + GetMinDistance(bubble, other).Y));
        }

        // Also rates the distance from the current position, so that bubbles do not swap sides for a small gain.
        void TryPlace(Vector2 place)
        {
            float moveCost = MathF.Min(Vector2.Distance(place, currentPlace), MaxMoveCost);
            float cost = Vector2.Distance(place, home) + moveCost;
            if (cost >= lowestCost || !IsFree(bubble, place, _placed))
                return;
            bestPlace = place;
            lowestCost = cost;
        }
    }

    /// <summary>
    /// The least distance between the centres of two bubbles: X if they are side by side, Y if one is above the other.
    /// </summary>
    static Vector2 GetMinDistance(CrowdedBubble one, CrowdedBubble other) =>
        (one.DrawnSize + other.DrawnSize) / 2 + new Vector2(Gap);

    static bool IsFree(CrowdedBubble bubble, Vector2 place, List<CrowdedBubble> others)
    {
        foreach (var other in others)
        {
            if (other == bubble)
                continue;
            var distance = Vector2.Abs(place - other.Place);
            var minDistance = GetMinDistance(bubble, other) - new Vector2(Tolerance);
            if (distance.X < minDistance.X && distance.Y < minDistance.Y)
                return false;
        }
        return true;
    }
}
