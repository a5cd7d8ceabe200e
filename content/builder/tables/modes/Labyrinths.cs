/*
 * Fills the server's lists of labyrinth cells, bounties and labyrinths, and adds the client rows
 * that go with them. Build handles the three tables in turn and leaves each labyrinth to the
 * Labyrinth method, which checks the row against the tables of pieces and chests before it makes
 * the template. The closing step reads the first labyrinth back from the server's list, so it has
 * to follow the loop and needs at least one row.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.Labyrinth;
using Korvo.Protocol;

/// <summary>Builds the labyrinths, the content of their cells, and the bonuses that relics offer.</summary>
static class Labyrinths
{
    const int FewestColumns = 11;

    public static void Build(TableFolder tables, GameTables game)
    {
        var labyrinth = game.Server.Labyrinth;
        foreach (var row in tables["labyrinth-cells"])
            labyrinth.Cells.Add(
                new()
                {
                    Type = row.One<LayrinthCellType>("kind"),
                    Difficulty = row.One<BattleDifficult>("battle"),
                    IsCage = row.Yes("cage"),
                    Weight = row.Number("often"),
                    Price = row.Amounts("takes"),
                }
            );

        foreach (var row in tables["bounties"])
        {
            labyrinth.Bounties.Add(
                new()
                {
                    Id = row.Id,
                    Classes = row.Words("suits"),
                    Gains = row.Values("each level"),
                    Perk = row.Reference("perk", "perks"),
                }
            );
            // Checks the classes one by one, so a bounty with two unknown names gets two
            // complaints.
            foreach (string name in row.Words("suits").Where(name => game.Config.GetRoleConfigByClass(name) == null))
                row.Complain($"No class is called \"{name}\".");
            // The client row carries only the look of the bounty, under the same id as the
            // server's entry; classes, gains and perk go to the server's list above.
            game.Show(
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
            labyrinth.Labyrinths.Add(Labyrinth(row, tables, game));
        game.Set("UniquePurchasesConfig", "LabirithBuyBloodPopupPurchaseID", tables.Row("shop-goods", "blood_1").Id);
        // Both index 0 lookups mean the same labyrinth, because the loop adds one template per row
        // in table order. Moving another row to the top changes the mission and the text together.
        game.Show(
            "ABTestGroupsConfig",
            "LabyrinthOpenDatas",
            new
            {
                GroupId = "",
                MissionId = labyrinth.Labyrinths[0].After,
                UnlockDescriptionLocale = tables["labyrinths"][0].Key("labyrinth.opens"),
            }
        );
    }

    static LabyrinthTemplate Labyrinth(Row row, TableFolder tables, GameTables game)
    {
        // "5-8" gives 5 as first and 8 as last. The first level is also the one at which the
        // enemies below are built.
        if (!Row.TryRange(row.Text("level", ""), out int first, out int last))
            row.Complain("The level should be like 5-8.");
        // 11 columns pass, 10 are reported.
        if (row.Number("columns") < FewestColumns)
            row.Complain($"A labyrinth has at least {FewestColumns} columns.");
        // Except works on sets, so an unknown theme that the row names twice is reported once.
        foreach (string theme in row.Words("tiles").Except(tables["dungeon-pieces"].Select(Dungeons.ThemeOf)))
            row.Complain($"dungeon-pieces.txt has no \"{theme}\".");
        // Chests belong to a labyrinth by having its id, and a chest without a word in "chest"
        // counts as "other". A lookup gives an empty sequence for a key it lacks, so the count and
        // FirstOrDefault below need no check for a missing key.
        var chests = tables["labyrinth-chests"]
            .Where(chest => chest.Id == row.Id)
            .ToLookup(chest => chest.Text("chest", "other"), chest => Missions.Loot(chest, game));
        if (chests["last"].Count() != 1 || chests["other"].Count() != 1)
            row.Complain("labyrinth-chests.txt should have a chest and a last chest for it.");
        // Enemies gets an entry for each battle difficulty, read from the column named after it. A
        // slash separates line-ups, so "a/b" makes two; an empty column still makes one call, with
        // empty text.
        return new()
        {
            Id = row.Id,
            After = row.Reference("after", "missions"),
            Columns = row.Number("columns"),
            Seconds = row.Seconds("open"),
            FirstLevel = first,
            LastLevel = last,
            HealCost = row.Amounts("heals"),
            TileSets = row.Words("tiles"),
            Hirelings = row.References("hirelings", "heroes"),
            Captives = row.References("captives", "monsters"),
            Chest = chests["other"].FirstOrDefault(),
            LastChest = chests["last"].FirstOrDefault(),
            Enemies = Enum.GetValues<BattleDifficult>()
                .ToDictionary(
                    difficulty => difficulty,
                    difficulty =>
                        row.Text($"{difficulty}", "")
                            .Split('/')
                            .Select(text => LineUps.Enemies(row, text, first, game))
                            .ToList()
                ),
        };
    }
}
