namespace Korvo.LocalServer;

/// <summary>Places units automatically: melee units in front, shooters behind, the sturdiest in the middle.</summary>
public static class Formation
{
    const float MiddleX = (ArenaMap.Width - 1) / 2f;
    const float MiddleY = (ArenaMap.Height - 1) / 2f;

    public static void PlaceUnits(this BattleGrid grid, IEnumerable<BattleUnit> units)
    {
        foreach (var unit in units.OrderByDescending(unit => GetSturdiness(unit.Fighter)))
            grid.Place(
                unit,
                grid.GetSpawnCells(unit.Team)
                    .Where(cell => grid.HasRoomFor(unit, cell))
                    // Of equally good cells, heroes take the one farthest from the middle. So the formations of both
                    // sides are mirrored.
                    .OrderByDescending(cell => unit.Fighter.IsHero ? Math.Abs(cell.X - MiddleX) : 0)
                    .MinBy(cell => GetCellPenalty(grid, unit, cell))
            );
    }

    /// <summary>Combines health, armour, damage and healing.</summary>
    static float GetSturdiness(Fighter fighter) =>
        fighter.Health / 10f
        + fighter.Armour
        + ((fighter.DamageMin + fighter.DamageMax) / 2 + fighter.Healing) * Fight.StepsPerSecond / fighter.StepsPerBlow;

    static float GetCellPenalty(BattleGrid grid, BattleUnit unit, GridPosition cell)
    {
        float depth = Math.Abs(cell.X - MiddleX);
        // Prefers cells without neighbours, because units with some space between them are easier to tell apart.
        int neighbours = grid.Units.Count(other => BattleGrid.SquaredDistance(other.Cell, cell) == 1);
        return (unit.Fighter.IsShooter ? -2 : 2) * depth + Math.Abs(cell.Y - MiddleY) + 1.2f * neighbours;
    }
}
