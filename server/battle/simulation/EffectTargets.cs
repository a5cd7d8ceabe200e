namespace Korvo.LocalServer;

/// <summary>Finds the units that an effect applies to.</summary>
static class EffectTargets
{
    /// <summary>The squared distance of units on neighbouring cells, including diagonal neighbours.</summary>
    const int AdjacentSquaredDistance = 2;

    /// <summary>Enemies up to this squared distance are treated as near.</summary>
    const int NearSquaredDistance = 5;

    /// <summary>Returns a list, because effects can kill or move units while they are applied to the others.</summary>
    /// <param name="unit">The unit that has the effect, or one that stands for a spell with its radius.</param>
    /// <param name="other">The unit that the occasion is about, mostly an enemy.</param>
    public static List<BattleUnit> Select(BattleGrid grid, BattleUnit unit, EffectTarget whom, BattleUnit other)
    {
        var unitsAlive = grid.Units.Where(one =>
            one.IsAlive && (unit.SquaredRadius == 0 || GetSquaredDistance(one, unit) <= unit.SquaredRadius)
        );
        var allies = unitsAlive.Where(one => one.Team == unit.Team); // Includes the unit itself.
        var enemies = unitsAlive.Where(one => one.Team != unit.Team);
        var companionsOfOther = unitsAlive.Where(one => one.Team == other.Team && one != other);
        IEnumerable<BattleUnit> selected = whom switch
        {
            EffectTarget.Self => [unit],
            EffectTarget.Other => [other],
            EffectTarget.BesideOther => companionsOfOther.Where(one =>
                GetSquaredDistance(one, other) <= AdjacentSquaredDistance
            ),
            EffectTarget.AroundOther => companionsOfOther
                .Where(one => GetSquaredDistance(one, other) <= AdjacentSquaredDistance)
                .Prepend(other),
            EffectTarget.OneMore => companionsOfOther.OrderBy(one => GetSquaredDistance(one, other)).Take(1),
            EffectTarget.TwoMore => companionsOfOther.OrderBy(one => GetSquaredDistance(one, other)).Take(2),
            EffectTarget.Friends => allies,
            EffectTarget.FriendsBehind => allies.Where(one => (unit.Cell.X - one.Cell.X) * unit.ForwardDirection > 0),
            EffectTarget.WeakestFriend => allies.OrderBy(one => one.HealthRatio).Take(1), // Needs healing most.
            EffectTarget.Everyone => unitsAlive,
            EffectTarget.Foes => enemies,
            EffectTarget.FoesNear => enemies.Where(one => GetSquaredDistance(one, unit) <= NearSquaredDistance),
            EffectTarget.WeakestFoe => enemies.OrderBy(one => one.Health).Take(1), // Is the easiest to kill.
            EffectTarget.FarthestFoe => enemies.OrderByDescending(one => GetSquaredDistance(one, unit)).Take(1),
            _ => throw new ArgumentOutOfRangeException(nameof(whom)),
        };
        return [.. selected];

        static int GetSquaredDistance(BattleUnit a, BattleUnit b) => BattleGrid.SquaredDistance(a, b);
    }
}
