namespace Korvo.Battle.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Places floating numbers so that they are readable in a crowd. Each number appears near its unit, where it covers as
/// little as possible. Later it moves only to stay inside the window.
/// </summary>
public sealed class NumberStack(RectTransform canvas) : ILateTickable
{
    /// <summary>The free space around a number, which can still grow, move and get another digit.</summary>
    const float Gap = 8;

    /// <summary>The offsets to try for a number, the closest first: up, down and away from the enemies.</summary>
    static readonly Vector2[] Offsets =
    [
        .. Enumerable
            .Range(0, 44)
            .Select(i => new Vector2(30 * (i / 11), 18 * (i % 11 - 5)))
            .OrderBy(way => way.Length()),
    ];

    readonly List<FloatingNumber> _numbers = [];

    /// <param name="behind">The side away from the unit's enemies: -1 is left, 1 is right.</param>
    public void Place(FloatingNumber number, int behind)
    {
        _numbers.Remove(number); // It may have returned to its pool and been reused in this frame.
        List<Rect> taken =
        [
            .. _numbers.Select(other => other.GetCoveredArea(canvas)),
            .. Camera.Main.GetComponent<FightCamera>().Covers.Select(cover => cover.GetBoundsIn(canvas)),
        ];
        foreach (var panel in canvas.Object.GetComponentsInChildren<BattleUnitIndicators>(includeInactive: false))
            panel.AddBlockedAreas(taken, canvas);
        var room = number.GetCoveredArea(canvas).Grow(Gap);
        var best = room;
        float least = float.MaxValue;
        for (int i = 0; i < Offsets.Length && least > 0; i++)
        {
            var place = MoveIntoWindow(room with { X = room.X + behind * Offsets[i].X, Y = room.Y + Offsets[i].Y });
            float covered = 0;
            foreach (var other in taken)
                covered += CalculateArea(other.Intersect(place));
            if (covered < least)
                (least, best) = (covered, place);
        }
        number.MoveBy(best.Min - room.Min);
        _numbers.Add(number);
    }

    public void LateTick()
    {
        _numbers.RemoveAll(static number => number is not { IsAlive: true, IsActiveAndEnabled: true });
        foreach (var number in _numbers)
        {
            number.Object.GetComponentInParent<BattleUnitIndicators>().UpdatePosition(); // Otherwise the panel would move only after this.
            var room = number.GetCoveredArea(canvas);
            number.MoveBy(MoveIntoWindow(room).Min - room.Min);
        }
    }

    static float CalculateArea(Rect rect) => rect.Width * rect.Height;

    /// <summary>Moves an area into the window, as little as possible.</summary>
    Rect MoveIntoWindow(Rect area)
    {
        var window = canvas.Rect;
        var min = Vector2.Clamp(area.Min, window.Min, Vector2.Max(window.Min, window.Max - area.Size));
        return area with { X = min.X, Y = min.Y };
    }
}
