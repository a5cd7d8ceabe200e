/*
 * Writes each row of the chests table as a chest template in the config and as a visuals row for
 * the client. The template carries a loot text, which FormatLoot joins with semicolons from three
 * columns: counted items, gear and recipes. FormatRange and FormatGear make the single pieces and
 * report cells they cannot turn into one. Gear is checked against the artifacts in the config, so
 * those must be there before Build runs.
 */
namespace Korvo.ContentBuilder.Tables;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Builds the chests, each with a text that describes its possible content.</summary>
static class ChestBuilder
{
    public static void Build(SourceTables tables, GameTables game)
    {
        foreach (var row in tables["chests"])
        {
            game.Config.ChestTemplates.Add(
                new()
                {
                    Id = row.Id,
                    VisualId = row.Id,
                    Level = row.GetInt("level"),
                    Rarity = row.GetEnum<Rarity>("rarity"),
                    Name = row.NameKey,
                    Description = row.DescriptionKey,
                    Icon = row.Icon,
                    MainCategory = tables.GetTab(row).Main,
                    SubCategory = tables.GetTab(row).Sub,
                    PossibleLoot = FormatLoot(row, "may hold", game),
                }
            );
            // The id equals the VisualId of the template above, which ties the two entries
            // together.
            AddVisuals(row.Id, row, game);
        }

        // The client shows chests without visuals like the first one.
        if (tables["chests"].FirstOrDefault() is { } first)
            AddVisuals("default_chest", first, game);
    }

    /// <summary>Returns the text from which the client reads the possible content of a chest.</summary>
    public static string FormatLoot(SourceRow row, string column, GameTables game) =>
        string.Join(
            ';',
            [
                .. row.GetDropChances(column).Select(range => FormatRange(range, row)),
                .. row.GetWords("gear").Select(word => FormatGear(word, row, game)),
                .. row.GetReferences("recipes", "recipes").Select(recipe => "recipe:" + recipe),
            ]
        );

    /// <summary>
    /// The id is a parameter of its own because the first row is written twice, once under its own
    /// id and once as default_chest. A row without a "screen" opens ShowChestScreen.
    /// </summary>
    static void AddVisuals(string id, SourceRow row, GameTables game) =>
        game.AddClientRow(
            "ChestsConfig",
            "Chests",
            new
            {
                VisualId = id,
                Name = row.NameKey,
                Description = row.DescriptionKey,
                row.Icon,
                ChestTemplate = row.RequireContent(row.GetText("model"), "ui/rewards/chests"),
                UITemplate = "ChestRewards",
                OpenChestEvent = row.GetMessage("screen", "ShowChestScreen"),
            }
        );

    static string FormatRange(ChanceShortItemDto range, SourceRow row)
    {
        // No keyword means that ChestLoot knows no way to write this type of item. For an item
        // "gold" between 5 and 10 pieces, the result is the keyword followed by ":gold:5:10".
        string keyword = ChestLoot.GetKeyword(range.Item.Type);
        // Recipes have their own column.
        if (keyword == null || range.Item.Type == ItemType.RECIPE)
            row.ReportError($"{range.Item.Id} is not allowed in the column \"may hold\".");
        return $"{keyword}:{range.Item.Id}:{range.MinCount}:{range.MaxCount}";
    }

    static string FormatGear(string word, SourceRow row, GameTables game)
    {
        // The word must have exactly three parts. "sword:common-rare:1-3" gives the kind sword,
        // the rarities Common to Rare and the levels 1 to 3. A single rarity such as "rare" has no
        // dash, so its first and last part are the same and both bounds become Rare.
        if (
            word.Split(':') is [var kind, var rarities, var levels]
            && SourceRow.TryParseRange(levels, out int from, out int to)
            && Enum.TryParse(rarities.Split('-')[0], ignoreCase: true, out Rarity lowest)
            && Enum.TryParse(rarities.Split('-')[^1], ignoreCase: true, out Rarity highest)
        )
        {
            // All bounds are inclusive. The piece found only proves that the range is not empty
            // and supplies the type; the text keeps the whole range. If the rarities are in
            // reverse order, such as rare-common, nothing matches.
            var gear = game
                .Config.ItemArtifacts.Where(x => x.GroupId == kind && x.Rarity >= lowest && x.Rarity <= highest)
                .FirstOrDefault(x => x.Level >= from && x.Level <= to);
            if (gear != null)
                return $"item:{gear.Type}:{(int)lowest}:{(int)highest}:{from}:{to}";
        }
        // Both kinds of failure end here: a word in the wrong form, and a well-formed one that
        // fits no gear.
        row.ReportError(
            $"\"{word}\" in the column \"gear\" should be like sword:common-rare:1-3, and match existing gear."
        );
        return "";
    }
}
