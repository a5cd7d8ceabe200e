namespace Korvo.LocalServer;

/// <summary>Places units automatically: melee units in front, shooters behind, the sturdiest in the middle.</summary>
public static class Formation
{
    const float MiddleX = (ArenaMap.Width - 1) / 2f;
    const float MiddleY = (ArenaMap.Height - 1) / 2f;

    public static void PlaceUnits(this BattleGrid grid, IEnumerable<BattleUnit> units)
    {
        foreach (var unit in units.OrderByDescending(unit => GetSturdiness(unit.Fighter)))
        {
            var freeCells = grid.GetSpawnCells(unit.Team).Where(cell => grid.HasRoomFor(unit, cell));
            // MinBy takes the first of equally good cells. For heroes, this is the one farthest from the middle, so
            // that the formations of two players are mirrored.
            if (unit.Fighter.IsHero)
                freeCells = freeCells.OrderByDescending(cell => Math.Abs(cell.X - MiddleX));
            grid.Place(unit, freeCells.MinBy(cell => GetCellPenalty(grid, unit, cell)));
        }
    }

    /// <summary>Combines health, armour, damage and healing.</summary>
    static float GetSturdiness(Fighter fighter) =>
        fighter.Health / 10f
        + fighter.Armour
        + ((fighter.DamageMin + fighter.DamageMax) / 2 + fighter.Healing) * Fight.StepsPerSecond / fighter.StepsPerBlow;

    static float GetCellPenalty(BattleGrid grid, BattleUnit unit, GridPosition cell)
    {
        float depth = Math.Abs(cell.X - MiddleX);
        float depthPenalty = unit.Fighter.IsShooter ? -2 * depth : 2 * depth;
        float distanceFromMiddle = Math.Abs(cell.Y - MiddleY);
        // Units with some space between them are easier to tell apart, so a neighbour counts more than some distance.
        int neighbours = grid.Units.Count(other => BattleGrid.SquaredDistance(other.Cell, cell) == 1);
        return depthPenalty + distanceFromMiddle + 1.2f * neighbours;
    }
}
