/*
 * Fills the server's spell effects and round modifications, and the client's config of spell
 * slots. Effects are read by BattleRulesBuilder.CreateEffect, with a duration for spells and 0
 * seconds for modifications. A modification is split in two: the client gets its texts, colours
 * and icon, and the server its effects for each mission.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the effects of spells, the slots for spells, and the special rules of rounds.</summary>
static class SpellBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        var battle = game.Server.Battle;
        foreach (var rows in tables["spell-effects"].GroupBy(row => row.GetReference("spell", "spells")))
        {
            string spell = rows.Key ?? ""; // Null for an unknown spell, which has been reported as an error.
            battle.Spells[spell] =
            [
                .. rows.Select(row => BattleRulesBuilder.CreateEffect(row, row.GetSeconds("lasts"))),
            ];
        }
        // Compares with the dictionary filled above, so it has to follow that loop.
        foreach (var row in tables["spells"].Where(spell => !battle.Spells.ContainsKey(spell.Id)))
            row.ReportError($"\"{row.Id}\" is not in spell-effects.txt.");

        foreach (var row in tables["spell-slots"])
            game.Config.SpellSlotTemplate.Add(
                new()
                {
                    Id = "spell_slot_" + row.Id,
                    SlotIndex = row.GetInt("slot"),
                    Requirement = row.GetItems("needs"),
                }
            );

        foreach (var row in tables["modifications"])
            AddModification(row, tables, game);
    }

    static void AddModification(SourceRow row, SourceTables tables, GameTables game)
    {
        // Several rows may share the modification's id, and each adds one effect.
        var effects = tables["modification-effects"]
            .FindAll(effect => effect.Id == row.Id)
            .ConvertAll(effect => BattleRulesBuilder.CreateEffect(effect, seconds: 0));
        if (effects.Count == 0)
            row.ReportError($"\"{row.Id}\" is not in modification-effects.txt.");
        game.AddClientRow(
            "BattleModificationsConfig",
            "BattleModifications",
            new
            {
                row.Id,
                NameKey = row.NameKey,
                DescriptionKey = row.DescriptionKey,
                BorderColor = row.GetText("border"),
                InnerColor = row.GetText("inner"),
                Icon = row.GetPicture("picture"),
            }
        );
        foreach (string place in row.GetWords("in"))
        {
            // "camp_2_4/2" has the rule from the second round on.
            string[] parts = place.Split('/');
            // Without a slash and a number, the whole word is the mission and the rule starts in
            // round 1. "camp_2_4/2" gives camp_2_4 and 2, which is stored as 1.
            string mission = place;
            int firstRound = 1;
            if (parts.Length == 2 && int.TryParse(parts[1], out int round))
            {
                mission = parts[0];
                firstRound = round;
            }

            if (!tables["missions"].Exists(other => other.Id == mission))
                row.ReportError($"There is no mission \"{mission}\".");
            // A mission holds one modification, so a later row that names the same mission
            // replaces the earlier one.
            game.Server.Battle.Modifications[mission] = new()
            {
                Id = row.Id,
                Effects = effects,
                FirstRound = firstRound - 1, // The server counts rounds from 0.
            };
        }
    }
}
