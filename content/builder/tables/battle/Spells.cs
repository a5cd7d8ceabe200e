/*
 * Fills the spell effects, the spell slots and the modifications of missions from their tables.
 * Build handles the spells and slots itself and calls AddModification for each modification, which
 * shows its looks to the client and stores its effects on the server under each mission it names.
 */
namespace Korvo.ContentBuilder.Tables;

/// <summary>Builds the effects of spells, the slots for spells, and the special rules of rounds.</summary>
static class Spells
{
    public static void Build(TableFolder tables, GameTables game)
    {
        var battle = game.Server.Battle;
        // Rows without a known spell share an empty id, because a dictionary key can't be null.
        foreach (var rows in tables["spell-effects"].GroupBy(row => row.Reference("spell", "spells") ?? ""))
            battle.Spells[rows.Key] = [.. rows.Select(row => BattleRules.Effect(row, row.Seconds("lasts")))];
        foreach (var row in tables["spells"].Where(spell => !battle.Spells.ContainsKey(spell.Id)))
            row.Complain("spell-effects.txt does not say what it does.");

        foreach (var row in tables["spell-slots"])
            game.Config.SpellSlotTemplate.Add(
                new()
                {
                    Id = "spell_slot_" + row.Id,
                    SlotIndex = row.Number("slot"),
                    Requirement = row.Amounts("needs"),
                }
            );

        foreach (var row in tables["modifications"])
            AddModification(row, tables, game);
    }

    static void AddModification(Row row, TableFolder tables, GameTables game)
    {
        // Effects of modifications get 0 as their duration, while those of spells read it from
        // "lasts".
        var effects = tables["modification-effects"]
            .FindAll(effect => effect.Id == row.Id)
            .ConvertAll(effect => BattleRules.Effect(effect, 0));
        if (effects.Count == 0)
            row.Complain("modification-effects.txt does not say what it does.");
        game.Show(
            "BattleModificationsConfig",
            "BattleModifications",
            new
            {
                row.Id,
                NameKey = row.NameKey,
                DescriptionKey = row.TextKey,
                BorderColor = row.Text("border"),
                InnerColor = row.Text("inner"),
                Icon = row.Picture("picture"),
            }
        );
        foreach (string place in row.Words("in"))
        {
            // The pattern needs exactly two parts and a number in the second. "camp_1_3/3" gives
            // camp_1_3 and 3, and any other form is taken as a mission id from round 1.
            var (mission, first) =
                place.Split('/') is [var name, var round] && int.TryParse(round, out int number)
                    ? (name, number)
                    : (place, 1);
            if (!tables["missions"].Exists(other => other.Id == mission))
                row.Complain($"No mission is called \"{mission}\".");
            // FirstRound is stored from 0, so 3 becomes 2. Assigning by mission id means that the
            // last modification for a mission wins.
            game.Server.Battle.Modifications[mission] = new()
            {
                Id = row.Id,
                Effects = effects,
                FirstRound = first - 1,
            };
        }
    }
}
