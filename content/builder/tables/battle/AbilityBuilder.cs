/*
 * Adds the client's entries for abilities and auras, one per row of ability-looks and aura-looks.
 * Before that, Build looks for active perks and spells that have no look. Problems are reported on
 * the row and the work goes on, so that one run can show several of them; GetEffects resolves the
 * effect names for both lists.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the visuals of attacks, skills and spells, and of the auras on units.</summary>
static class AbilityBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        // A repeated id is reported, and its first row is the one that gets an entry.
        var looks = tables.GetRowsById("ability-looks");
        var skills = tables["perks"].Where(perk => !perk.GetBool("passive"));
        // A spell or active perk is matched to its look by id alone, so both tables must spell it
        // alike.
        foreach (var row in skills.Concat(tables["spells"]).Where(row => !looks.ContainsKey(row.Id)))
            row.ReportError($"\"{row.Id}\" is not in ability-looks.txt.");
        foreach (var row in looks.Values)
        {
            // An empty cell is a choice of its own: it hides the effect when there is no damage.
            // "each" and "once" show it regardless, and "once" also turns off CastOnEachTarget.
            string shown = row.GetText("shown", "");
            if (shown is not ("" or "each" or "once"))
                row.ReportError($"\"{shown}\" in the column \"shown\" should be each, once or empty.");
            game.AddClientRow(
                "AbilitiesConfig",
                "Abilities",
                new
                {
                    row.Id,
                    Animations = row.GetWords("move"),
                    AnimationDelay = new[] { row.GetFloat("delay") },
                    CastFX = GetEffects(row, "cast"),
                    ProjectileFX = GetEffects(row, "projectile").FirstOrDefault(),
                    DamageFXs = GetEffects(row, "hit"),
                    PrestartTrigger = "Idle", // otherwise, new units walk on the spot until they attack
                    DontShowFxIfNoDamage = shown == "", // the effect of a hit then appears with its number
                    CastOnEachTarget = shown != "once",
                    IsShowBlood = !row.GetBool("bloodless"),
                    IsPassiveAbility = row.GetBool("passive"),
                }
            );
        }

        foreach (var row in tables["aura-looks"])
        {
            game.AddClientRow(
                "AurasConfig",
                "Auras",
                new
                {
                    row.Id,
                    FXs = GetEffects(row, "effects"),
                    FXSetFromAbility = row.GetBool("ability"),
                    Icon = row.GetPicture("icon"),
                    IconCooldown = "aura-spent",
                }
            );
        }
    }

    /// <summary>
    /// Returns one effect per word, in the same order. The column "projectile" may have several,
    /// but its first is taken.
    /// </summary>
    static List<string> GetEffects(SourceRow row, string column) =>
        row.GetWords(column).ConvertAll(effect => row.RequireContent(effect, "objects/effects"));
}
