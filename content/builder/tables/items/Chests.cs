/*
 * Fills the config with chest templates and the client with their looks, one of each per row of
 * the chests table. For every template, Loot collects the possible content from the columns for
 * counted items, gear and recipes into one text separated by semicolons. Counted and Gear each
 * turn one entry into its piece of that text and complain on the row if they cannot. Gear searches
 * the artifacts already in the config, so they have to be built earlier.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Builds the chests, each with a text that describes its possible content.</summary>
static class Chests
{
    public static void Build(TableFolder tables, GameTables game)
    {
        foreach (var row in tables["chests"])
        {
            game.Config.ChestTemplates.Add(
                new()
                {
                    Id = row.Id,
                    VisualId = row.Id,
                    Level = row.Number("level"),
                    Rarity = row.One<Rarity>("rarity"),
                    Name = row.NameKey,
                    Description = row.TextKey,
                    Icon = row.Icon,
                    MainCategory = tables.TabOf(row).Main,
                    SubCategory = tables.TabOf(row).Sub,
                    PossibleLoot = Loot(row, "may hold", game),
                }
            );
            Show(row.Id, row, game);
        }
        // The look of the first chest is added a second time under the id default_chest, so the
        // order of the rows decides which look that is. An empty table adds nothing.
        if (tables["chests"].FirstOrDefault() is { } first)
            Show("default_chest", first, game);
    }

    /// <summary>Returns the text from which the client reads the possible content of a chest.</summary>
    public static string Loot(Row row, string counted, GameTables game) =>
        string.Join(
            ';',
            [
                .. row.Chances(counted).Select(range => Counted(range, row)),
                .. row.Words("gear").Select(word => Gear(word, row, game)),
                .. row.References("recipes", "recipes").Select(recipe => "recipe:" + recipe),
            ]
        );

    /// <summary>
    /// The id is passed apart from the row so that one row can be shown under two ids. The model
    /// must be found under ui/rewards/chests.
    /// </summary>
    static void Show(string id, Row row, GameTables game) =>
        game.Show(
            "ChestsConfig",
            "Chests",
            new
            {
                VisualId = id,
                Name = row.NameKey,
                Description = row.TextKey,
                row.Icon,
                ChestTemplate = row.Made(row.Text("model"), "ui/rewards/chests"),
                UITemplate = "ChestRewards",
                OpenChestEvent = row.Message("screen", "ShowChestScreen"),
            }
        );

    static string Counted(ChanceShortItemDto range, Row row)
    {
        // Recipes are refused even if they have a keyword, because Loot takes them from the
        // "recipes" column and writes them as "recipe:" with the id. Other pieces have four parts:
        // keyword, id, lowest and highest count.
        string keyword = ChestLoot.KeywordOf(range.Item.Type);
        if (keyword == null || range.Item.Type == ItemType.RECIPE)
            row.Complain($"{range.Item.Id} cannot stand in the column \"may hold\".");
        return $"{keyword}:{range.Item.Id}:{range.MinCount}:{range.MaxCount}";
    }

    static string Gear(string word, Row row, GameTables game)
    {
        // Splitting at the dash and taking the first and last part covers both forms:
        // "common-rare" gives two different bounds, "rare" gives Rare twice. The case of the
        // letters does not matter. If any condition fails, the word goes to the complaint below.
        if (
            word.Split(':') is [var kind, var rarities, var levels]
            && Row.TryRange(levels, out int from, out int to)
            && Enum.TryParse(rarities.Split('-')[0], true, out Rarity lowest)
            && Enum.TryParse(rarities.Split('-')[^1], true, out Rarity highest)
        )
        {
            // One existing piece within the range is enough. The result takes only its type, and
            // writes the rarities as numbers and the bounds as they were given in the word.
            var gear = game
                .Config.ItemArtifacts.Where(x => x.GroupId == kind && x.Rarity >= lowest && x.Rarity <= highest)
                .FirstOrDefault(x => x.Level >= from && x.Level <= to);
            if (gear != null)
                return $"item:{gear.Type}:{(int)lowest}:{(int)highest}:{from}:{to}";
        }
        // A typing mistake and a range without gear give the same message, so check the artifacts
        // as well as the spelling.
        row.Complain(
            $"\"{word}\" in the column \"gear\" should be like sword:common-rare:1-3, and there must be such a piece."
        );
        return "";
    }
}
