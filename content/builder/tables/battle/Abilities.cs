/*
 * Fills the client lists of abilities and auras from ability-looks and aura-looks. Build first
 * checks that active perks and spells have a look, and then adds one entry per row, with Effects
 * turning words into effect files. Errors are handed to the rows and do not stop the loop, so a
 * faulty row still gets its entry.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the visuals of attacks, skills and spells, and of the auras on units.</summary>
static class Abilities
{
    public static void Build(TableFolder tables, GameTables game)
    {
        // Of two rows with the same id, the first stays here and the second is reported.
        var looks = tables.ById("ability-looks");
        // Passive perks may do without a look.
        var skills = tables["perks"].Where(perk => !perk.Yes("passive"));
        foreach (var row in skills.Concat(tables["spells"]).Where(row => !looks.ContainsKey(row.Id)))
            row.Complain("ability-looks.txt does not say how it looks.");
        foreach (var row in looks.Values)
        {
            // The cell decides two members below. Empty gives DontShowFxIfNoDamage and
            // CastOnEachTarget both true, "each" gives false and true, and "once" gives false and
            // false.
            string shown = row.Text("shown", "");
            if (shown is not ("" or "each" or "once"))
                row.Complain($"\"{shown}\" in the column \"shown\" should be each, once or nothing.");
            game.Show(
                "AbilitiesConfig",
                "Abilities",
                new
                {
                    row.Id,
                    Animations = row.Words("move"),
                    AnimationDelay = new[] { row.Decimal("delay") },
                    CastFX = Effects(row, "cast"),
                    ProjectileFX = Effects(row, "projectile").FirstOrDefault(),
                    DamageFXs = Effects(row, "hit"),
                    PrestartTrigger = "Idle", // otherwise, new units walk on the spot until they attack
                    DontShowFxIfNoDamage = shown == "", // the effect of a hit then appears with its number
                    CastOnEachTarget = shown != "once",
                    IsShowBlood = !row.Yes("bloodless"),
                    IsPassiveAbility = row.Yes("passive"),
                }
            );
        }

        foreach (var row in tables["aura-looks"])
        {
            game.Show(
                "AurasConfig",
                "Auras",
                new
                {
                    row.Id,
                    FXs = Effects(row, "effects"),
                    FXSetFromAbility = row.Yes("ability"),
                    Icon = row.Picture("icon"),
                    IconCooldown = "aura-spent",
                }
            );
        }
    }

    /// <summary>
    /// Keeps the order of the words, which matters for projectiles: the first one is used, and none
    /// gives null.
    /// </summary>
    static List<string> Effects(Row row, string column) =>
        row.Words(column).ConvertAll(effect => row.Made(effect, "objects/effects"));
}
