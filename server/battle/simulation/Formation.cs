namespace Korvo.LocalServer;

/// <summary>Places units automatically: melee units in front, shooters behind, the sturdiest in the middle.</summary>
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
                    // Of equally good cells, heroes take the one farthest from the middle. So the formations of both
                    // sides are mirrored.
                    .OrderByDescending(cell => who.Fighter.IsHero ? Math.Abs(cell.X - MiddleX) : 0)
                    .MinBy(cell => Dislike(field, who, cell))
            );
    }

    /// <summary>Combines health, armour, damage and healing.</summary>
    static float Bulk(Fighter who) =>
        who.Health / 10f
        + who.Armour
        + ((who.DamageMin + who.DamageMax) / 2 + who.Healing) * Fight.StepsPerSecond / who.StepsPerBlow;

    static float Dislike(Field field, Combatant who, GridPosition cell)
    {
        float depth = Math.Abs(cell.X - MiddleX);
        // Units with some space between them are easier to tell apart.
        int neighbours = field.All.Count(other => Field.SquaredDistance(other.Cell, cell) == 1);
        return (who.Fighter.IsShooter ? -2 : 2) * depth + Math.Abs(cell.Y - MiddleY) + 1.2f * neighbours;
    }
}
