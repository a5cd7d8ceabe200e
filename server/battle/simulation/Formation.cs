namespace Korvo.LocalServer;

/// <summary>
/// How a side stands when no player places it: those who strike in front, shooters behind them, the sturdiest in the
/// middle.
/// </summary>
public static class Formation
{
    const float MiddleX = (ArenaMap.Width - 1) / 2f;
    const float MiddleY = (ArenaMap.Height - 1) / 2f;

    public static void DrawUp(this Field field, IEnumerable<Combatant> side)
    {
        foreach (var who in side.OrderByDescending(who => Bulk(who.Fighter)))
            field.Put(
                who,
                field
                    .StartsOf(who.Team)
                    .Where(cell => field.HasRoomFor(who, cell))
                    // Of cells that are as good, the heroes of both sides take the same, seen from where they come.
                    .OrderByDescending(cell => who.Fighter.IsHero ? Math.Abs(cell.X - MiddleX) : 0)
                    .MinBy(cell => Dislike(field, who, cell))
            );
    }

    /// <summary>What he can take and what he deals out.</summary>
    static float Bulk(Fighter who) =>
        who.Health / 10f
        + who.Armour
        + ((who.DamageMin + who.DamageMax) / 2 + who.Healing) * Fight.StepsPerSecond / who.StepsPerBlow;

    static float Dislike(Field field, Combatant who, GridPosition cell)
    {
        float depth = Math.Abs(cell.X - MiddleX);
        // A little room between neighbours lets the player tell them apart.
        int neighbours = field.All.Count(other => Field.SquaredDistance(other.Cell, cell) == 1);
        return (who.Fighter.IsShooter ? -2 : 2) * depth + Math.Abs(cell.Y - MiddleY) + 1.2f * neighbours;
    }
}
