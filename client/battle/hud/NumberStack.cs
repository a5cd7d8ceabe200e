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
        .. from column in Enumerable.Range(0, 4)
        from row in Enumerable.Range(-5, 11)
        let offset = new Vector2(30 * column, 18 * row)
        orderby offset.Length()
        select offset,
    ];

    readonly List<FloatingNumber> _numbers = [];

    /// <param name="behind">The side away from the unit's enemies: -1 is left, 1 is right.</param>
    public void Place(FloatingNumber number, int behind)
    {
        // Numbers may have returned to their pool in this frame, and this one may have been reused since.
        RemoveHiddenNumbers();
        _numbers.Remove(number);
        List<Rect> occupied =
        [
            .. _numbers.Select(other => other.GetCoveredArea(canvas)),
            .. Camera.Main.GetComponent<FightCamera>().Covers.Select(cover => cover.GetBoundsIn(canvas)),
        ];
        foreach (var panel in canvas.Object.GetComponentsInChildren<BattleUnitIndicators>(includeInactive: false))
            panel.AddBlockedAreas(occupied, canvas);

        var area = number.GetCoveredArea(canvas).Grow(Gap);
        var bestArea = area;
        float leastOverlap = float.MaxValue;
        foreach (var offset in Offsets)
        {
            var candidate = MoveIntoWindow(area with { X = area.X + behind * offset.X, Y = area.Y + offset.Y });
            float overlap = 0;
            foreach (var other in occupied)
                overlap += CalculateArea(other.Intersect(candidate));

            if (overlap < leastOverlap)
            {
                leastOverlap = overlap;
                bestArea = candidate;
            }
            if (leastOverlap <= 0)
                break; // This area is free, and all others are further away.
        }

        number.MoveBy(bestArea.Min - area.Min);
        _numbers.Add(number);
    }

    public void LateTick()
    {
        RemoveHiddenNumbers();
        foreach (var number in _numbers)
        {
            // The number moves with its panel, which must therefore reach its final position of this frame first.
            number.Object.GetComponentInParent<BattleUnitIndicators>().UpdatePosition();
            var area = number.GetCoveredArea(canvas);
            number.MoveBy(MoveIntoWindow(area).Min - area.Min);
        }
    }

    void RemoveHiddenNumbers() =>
        _numbers.RemoveAll(static number => number is not { IsAlive: true, IsActiveAndEnabled: true });

    static float CalculateArea(Rect rect) => rect.Width * rect.Height;

    /// <summary>Returns the closest area of the same size that is inside the window.</summary>
    Rect MoveIntoWindow(Rect area)
    {
        var window = canvas.LocalRect;
        var min = Vector2.Clamp(area.Min, window.Min, Vector2.Max(window.Min, window.Max - area.Size));
        return area with { X = min.X, Y = min.Y };
    }
}
