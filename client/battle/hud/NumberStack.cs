namespace Korvo.Battle.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Keeps the numbers of a crowd readable and calm: each finds its place once, near its fighter and not on his enemies'
/// side, where it covers least, and keeps it. Only the edge of the window may push it, as the camera comes closer.
/// </summary>
public sealed class NumberStack(RectTransform canvas) : ILateTickable
{
    /// <summary>Left free around a number, which swells, drifts and may get another digit.</summary>
    const float Gap = 8;

    /// <summary>Where a number may go, the nearest first: away from the enemies, up and down.</summary>
    static readonly Vector2[] Ways =
    [
        .. Enumerable
            .Range(0, 44)
            .Select(i => new Vector2(30 * (i / 11), 18 * (i % 11 - 5)))
            .OrderBy(way => way.Length()),
    ];

    readonly List<FloatingNumber> _numbers = [];

    /// <param name="behind">Where its fighter's enemies are not: -1 to the left, 1 to the right.</param>
    public void Place(FloatingNumber number, int behind)
    {
        _numbers.Remove(number); // it may have gone back to its pool in this very frame
        List<Rect> taken =
        [
            .. _numbers.Select(other => other.RoomIn(canvas)),
            .. Camera.Main.Get<FightCamera>().Covers.Select(cover => cover.BoundsIn(canvas)),
        ];
        foreach (var panel in canvas.Object.GetDown<BattleUnitIndicators>(inactive: false))
            panel.AddMarks(taken, canvas);
        var room = number.RoomIn(canvas).Grow(Gap);
        var best = room;
        float least = float.MaxValue;
        for (int i = 0; i < Ways.Length && least > 0; i++)
        {
            var place = Inside(room with { X = room.X + behind * Ways[i].X, Y = room.Y + Ways[i].Y });
            float covered = 0;
            foreach (var other in taken)
                covered += Area(other.Intersect(place));
            if (covered < least)
                (least, best) = (covered, place);
        }
        number.Push(best.Min - room.Min);
        _numbers.Add(number);
    }

    public void LateTick()
    {
        _numbers.RemoveAll(static number => number is not { IsAlive: true, IsActiveAndEnabled: true });
        foreach (var number in _numbers)
        {
            number.Object.GetUp<BattleUnitIndicators>().Follow(); // by itself it would only move after this
            var room = number.RoomIn(canvas);
            number.Push(Inside(room).Min - room.Min);
        }
    }

    static float Area(Rect room) => room.Width * room.Height;

    /// <summary>The nearest place where the window does not cut it.</summary>
    Rect Inside(Rect room)
    {
        var window = canvas.Rect;
        var min = Vector2.Clamp(room.Min, window.Min, Vector2.Max(window.Min, window.Max - room.Size));
        return room with { X = min.X, Y = min.Y };
    }
}
