namespace Korvo.Battle.UI;

using Korvo.Engine;

/// <summary>
/// Keeps the numbers of a crowd readable and calm: each finds its place once, the nearest in its fighter's row that is
/// clear of bars and of other numbers, and keeps it. Only the edge of the window may push it, as the camera comes closer.
/// </summary>
public sealed class NumberStack(RectTransform canvas) : ILateTickable
{
    /// <summary>Left free on both sides of a number, which swells, drifts and may get another digit.</summary>
    const float Gap = 18;

    /// <summary>
    /// How far a number may be moved; one that would have to go farther is taken away. Whoever is hit by all at once
    /// has more numbers than anybody can read, and beyond this they would seem to be somebody else's.
    /// </summary>
    const float Farthest = 300;

    readonly List<FloatingNumber> _numbers = [];

    public void Place(FloatingNumber number)
    {
        _numbers.Remove(number); // it may have gone back to its pool in this very frame
        var taken = _numbers
            .Select(other => other.RoomIn(canvas))
            .Concat(canvas.Object.GetDown<BattleUnitIndicators>(inactive: false).Select(panel => panel.BarIn(canvas)))
            .ToList();
        var room = number.RoomIn(canvas);
        room = room with { X = room.X - Gap, Width = room.Width + 2 * Gap };
        float? aside = taken
            .SelectMany(other => new[] { other.X - room.Width - 1, other.Right + 1 })
            .Append(room.X + WayInside(room))
            .Select(x => room with { X = x })
            .Where(place => WayInside(place) == 0 && !taken.Exists(place.Overlaps))
            .Select(place => (float?)place.X - room.X)
            .MinBy(way => Math.Abs(way.Value));
        if (Math.Abs(aside ?? float.MaxValue) > Farthest)
        {
            number.ReturnToPool();
            return;
        }
        number.Push(aside.Value);
        _numbers.Add(number);
    }

    public void LateTick()
    {
        _numbers.RemoveAll(static number => number is not { IsAlive: true, IsActiveAndEnabled: true });
        foreach (var number in _numbers)
        {
            number.Object.GetUp<BattleUnitIndicators>().Follow(); // by itself it would only move after this
            number.Push(WayInside(number.RoomIn(canvas)));
        }
    }

    /// <summary>How far it is to the right until the window cuts it no more.</summary>
    float WayInside(Rect room) =>
        Math.Clamp(room.X, canvas.Rect.X, Math.Max(canvas.Rect.X, canvas.Rect.Right - room.Width)) - room.X;
}
