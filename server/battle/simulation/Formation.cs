namespace Korvo.LocalServer;

/// <summary>
/// How a side stands when no player places it: those who strike in front, shooters behind them, the strongest in the
/// middle.
/// </summary>
public static class Formation
{
    const float MiddleX = (ArenaMap.Width - 1) / 2f;
    const float MiddleY = (ArenaMap.Height - 1) / 2f;

    public static void DrawUp(this Field field, IEnumerable<Combatant> side)
    {
        foreach (var who in side.OrderByDescending(who => who.Fighter.Power))
            field.Put(
                who,
                field
                    .StartsOf(who.Team)
                    .Where(cell => field.HolderOf(cell) == null)
                    .MinBy(cell => Dislike(field, who, cell))
            );
    }

    static float Dislike(Field field, Combatant who, GridPosition cell)
    {
        float depth = Math.Abs(cell.X - MiddleX);
        // A little room between neighbours lets the player tell them apart.
        int neighbours = field.All.Count(other => Field.SquaredDistance(other.Cell, cell) == 1);
        return (who.Fighter.IsShooter ? -2 : 2) * depth + Math.Abs(cell.Y - MiddleY) + 1.2f * neighbours;
    }
}
