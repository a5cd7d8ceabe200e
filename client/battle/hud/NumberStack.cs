namespace Korvo.Battle.UI;

using Korvo.Engine;

/// <summary>
/// Keeps the numbers of a crowd readable: each new one pushes those that it would cover outwards, behind their
/// fighters. So they stay in the row of cells to which they belong. Where the window ends, they turn back.
/// </summary>
public sealed class NumberStack(RectTransform canvas) : ILateTickable
{
    /// <summary>
    /// Left free between two numbers. Without it a number that was pushed aside could still touch the other by a hair,
    /// and would be pushed for ever.
    /// </summary>
    const float Gap = 1;

    /// <summary>
    /// How far a number may be pushed; one that would have to go farther is taken away. Whoever is hit by all at once
    /// has more numbers than anybody can read, and beyond this they would seem to be somebody else's.
    /// </summary>
    const float Farthest = 300;

    /// <summary>The newest first, each with the way on which it gives way: -1 to the left, 1 to the right.</summary>
    readonly List<(FloatingNumber Number, int Way)> _numbers = [];

    readonly List<Rect> _taken = [];

    public void Add(FloatingNumber number, int way)
    {
        _numbers.RemoveAll(other => other.Number == number); // it may have gone back to its pool in this very frame
        _numbers.Insert(0, (number, way));
    }

    public void LateTick()
    {
        _numbers.RemoveAll(static entry => entry.Number is not { IsAlive: true, IsActiveAndEnabled: true });
        _taken.Clear();
        var window = canvas.Rect;
        foreach (var (number, way) in _numbers)
        {
            number.Object.GetUp<BattleUnitIndicators>().Follow(); // by itself it would only move after this
            var room = number.RoomIn(canvas);
            var free = FreeBeyond(room, way);
            if (free.X < window.X || free.Right > window.Right)
                free = FreeBeyond(room with { X = Math.Clamp(room.X, window.X, window.Right - room.Width) }, -way);
            if (number.Push(free.X - room.X) <= Farthest)
                _taken.Add(free);
            else
                number.ReturnToPool();
        }
    }

    Rect FreeBeyond(Rect room, int way)
    {
        foreach (var other in _taken)
            if (other.Overlaps(room))
                return FreeBeyond(room with { X = way > 0 ? other.Right + Gap : other.Left - Gap - room.Width }, way);
        return room;
    }
}
