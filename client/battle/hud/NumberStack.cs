namespace Korvo.Battle.UI;

using Korvo.Engine;

/// <summary>Keeps the numbers of a crowd readable: each new one pushes those that it would cover upwards.</summary>
public sealed class NumberStack(Transform canvas) : ILateTickable
{
    /// <summary>The newest first.</summary>
    readonly List<FloatingNumber> _numbers = [];

    readonly List<Rect> _taken = [];

    public void Add(FloatingNumber number)
    {
        _numbers.Remove(number); // it may have gone back to its pool in this very frame
        _numbers.Insert(0, number);
    }

    public void LateTick()
    {
        _numbers.RemoveAll(static number => number is not { IsAlive: true, IsActiveAndEnabled: true });
        _taken.Clear();
        foreach (var number in _numbers)
        {
            number.Object.GetUp<BattleUnitIndicators>().Follow(); // by itself it would only move after this
            var room = number.RoomIn(canvas);
            var free = FreeAbove(room);
            number.Lift(free.Y - room.Y);
            _taken.Add(free);
        }
    }

    Rect FreeAbove(Rect room)
    {
        foreach (var other in _taken)
            if (other.Overlaps(room)) return FreeAbove(room with { Y = other.Top });
        return room;
    }
}
