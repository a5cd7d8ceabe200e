/*
 * Fills game.Server.Labyrinth with cells, bounties and labyrinths, and writes the client entries
 * for bounties, the blood purchase and the opening of the first labyrinth. Build goes through one
 * table after another and hands each labyrinth row to CreateLabyrinth, which checks the row and
 * gathers its chests and enemies from the tables. The opening entry reads the first labyrinth back
 * from the list, so it has to come after that loop.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.Labyrinth;
using Korvo.Protocol;

/// <summary>Builds the labyrinths, the content of their cells, and the bonuses that relics offer.</summary>
static class LabyrinthBuilder
{
    const int MinColumns = 11;

    public static void Build(SourceTables tables, GameTables game)
    {
        var labyrinth = game.Server.Labyrinth;
        foreach (var row in tables["labyrinth-cells"])
            labyrinth.Cells.Add(
                new()
                {
                    Type = row.GetEnum<LayrinthCellType>("kind"),
                    Difficulty = row.GetEnum<BattleDifficult>("battle"),
                    IsCage = row.GetBool("cage"),
                    Weight = row.GetInt("often"),
                    Price = row.GetItems("takes"),
                }
            );

        foreach (var row in tables["bounties"])
        {
            labyrinth.Bounties.Add(
                new()
                {
                    Id = row.Id,
                    Classes = row.GetWords("suits"),
                    Gains = row.GetCharacteristics("each level"),
                    Perk = row.GetReference("perk", "perks"),
                }
            );
            // A bounty is tied to classes by plain words, not by references to a table, so the
            // names are checked here against the role configs.
            foreach (string name in row.GetWords("suits").Where(name => game.Config.GetRoleConfigByClass(name) == null))
                row.ReportError($"There is no class \"{name}\".");
            game.AddClientRow(
                "BountiesConfig",
                "Bounties",
                new
                {
                    VisualId = row.Id,
                    Name = row.NameKey,
                    Icon = row.Icon,
                }
            );
        }

        foreach (var row in tables["labyrinths"])
            labyrinth.Labyrinths.Add(CreateLabyrinth(row, tables, game));
        game.SetClientValue(
            "UniquePurchasesConfig",
            "LabirithBuyBloodPopupPurchaseID",
            tables.GetRow("shop-goods", "blood_1").Id
        );
        // Players are shown the mission after which the first labyrinth opens. Both index reads
        // need at least one row in the labyrinths table and would throw on an empty one.
        game.AddClientRow(
            "ABTestGroupsConfig",
            "LabyrinthOpenDatas",
            new
            {
                GroupId = "",
                MissionId = labyrinth.Labyrinths[0].After,
                UnlockDescriptionLocale = tables["labyrinths"][0].RequireText("labyrinth.opens"),
            }
        );
    }

    static LabyrinthTemplate CreateLabyrinth(SourceRow row, SourceTables tables, GameTables game)
    {
        if (!SourceRow.TryParseRange(row.GetText("level", ""), out int first, out int last))
            row.ReportError("The level should be like 5-8.");
        if (row.GetInt("columns") < MinColumns)
            row.ReportError($"A labyrinth needs at least {MinColumns} columns.");
        // Except drops repeats, so a missing theme is reported once even if the row names it
        // twice.
        foreach (
            string theme in row.GetWords("tiles")
                .Except(tables["dungeon-pieces"].Select(LabyrinthVisualsBuilder.GetTheme))
        )
            row.ReportError($"\"{theme}\" is not in dungeon-pieces.txt.");
        // Chest rows carry the id of their labyrinth, so several rows may share one id. A chest
        // without a value in its "chest" column is filed under "other", the normal chest.
        var chests = tables["labyrinth-chests"]
            .Where(chest => chest.Id == row.Id)
            .ToLookup(chest => chest.GetText("chest", "other"), chest => MissionBuilder.GetLoot(chest, game));
        // Both groups must hold exactly one chest. A value other than "last" or "other" is filed
        // under its own key and counts for neither.
        if (chests["last"].Count() != 1 || chests["other"].Count() != 1)
            row.ReportError("It needs one normal chest and one last chest in labyrinth-chests.txt.");
        // FirstOrDefault leaves a chest null when its group is empty. Enemies has an entry for
        // each difficulty, read from the column of that name. Slashes part the alternatives, so "a
        // / b" gives a list of two. An absent column still gives one alternative, parsed from
        // empty text, because Split returns a single empty string. Enemies are parsed with the
        // first level of the range, whatever the last one is.
        return new()
        {
            Id = row.Id,
            After = row.GetReference("after", "missions"),
            Columns = row.GetInt("columns"),
            Seconds = row.GetSeconds("open"),
            FirstLevel = first,
            LastLevel = last,
            HealCost = row.GetItems("heals"),
            TileSets = row.GetWords("tiles"),
            Hirelings = row.GetReferences("hirelings", "heroes"),
            Captives = row.GetReferences("captives", "monsters"),
            Chest = chests["other"].FirstOrDefault(),
            LastChest = chests["last"].FirstOrDefault(),
            Enemies = Enum.GetValues<BattleDifficult>()
                .ToDictionary(
                    difficulty => difficulty,
                    difficulty =>
                        row.GetText($"{difficulty}", "")
                            .Split('/')
                            .Select(text => EnemyBuilder.ParseEnemies(row, text, first, game))
                            .ToList()
                ),
        };
    }
}
