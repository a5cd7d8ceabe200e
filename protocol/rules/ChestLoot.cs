namespace Korvo.Protocol;

using System.Globalization;

/// <summary>
/// Reads the possible contents of a chest from a text such as "coin:soft:50:120;recipe:make_axe;item:Wpn_Axe:2:4:1:5".
/// </summary>
public static class ChestLoot
{
    /// <summary>
    /// Another keyword for coins. Where the client shows money separately from materials, it searches for entries with
    /// this <see cref="LootEntry.Keyword"/>.
    /// </summary>
    const string Gold = "gold";

    static readonly Dictionary<string, ItemType> Keywords = new()
    {
        ["recipe"] = ItemType.RECIPE,
        ["item"] = ItemType.ARTIFACT_TYPE,
        ["catalyst"] = ItemType.CATALYST,
        ["skin"] = ItemType.SKIN,
        ["coin"] = ItemType.COIN,
        ["stone"] = ItemType.CRAFT_BOOSTER,
        ["color"] = ItemType.DYE,
        ["rune"] = ItemType.RUNE,
        ["enchant_item"] = ItemType.ENCHANT_ITEM,
        ["time_scroll"] = ItemType.TIME_SCROLL,
        ["premium"] = ItemType.PREMIUM,
    };

    /// <summary>The type for a keyword in upper or lower case; <see cref="ItemType.NONE"/> for other words.</summary>
    public static ItemType ParseType(string keyword)
    {
        string word = keyword.ToLowerInvariant();
        return word == Gold ? ItemType.COIN : Keywords.GetValueOrDefault(word, ItemType.NONE);
    }

    /// <summary>Null for types that no chest can contain.</summary>
    public static string GetKeyword(ItemType type) => Keywords.FirstOrDefault(pair => pair.Value == type).Key;

    /// <param name="reportError">
    /// Called with each entry that has a keyword and an id, but cannot be read. Such entries are left out.
    /// </param>
    public static List<LootEntry> Parse(string text, Action<string> reportError = null)
    {
        var entries = new List<LootEntry>();
        foreach (string entry in (text ?? "").Split(';'))
        {
            string[] parts = entry.Split(':');
            if (parts.Length < 2 || parts[0] == "")
                continue;

            var found = ParseEntry(keyword: parts[0], id: parts[1], [.. parts[2..].Select(ParseNumber)]);
            if (found != null)
                entries.Add(found);
            else
                reportError?.Invoke(entry);
        }
        return entries;
    }

    static LootEntry ParseEntry(string keyword, string id, int?[] numbers) =>
        (ParseType(keyword), numbers) switch
        {
            (ItemType.RECIPE, _) => new(keyword, ItemType.RECIPE.Of(id, 0)), // Recipes have no amount.
            (ItemType.ARTIFACT_TYPE, [int lowest, int highest, int from, int to, ..]) => new(
                keyword,
                new ItemTypeRewardItemDto
                {
                    Type = ItemType.ARTIFACT_TYPE,
                    Id = id,
                    minRarity = (Rarity)lowest,
                    maxRarity = (Rarity)highest,
                    minLevel = from,
                    maxLevel = to,
                }
            ),
            (ItemType.ARTIFACT_TYPE, _) => null,
            // Includes unknown keywords. Their entries have the type NONE, and are neither shown nor found in chests.
            (_, [int count]) => CreateCountedEntry(keyword, id, count, count),
            (_, [int least, int most, ..]) => CreateCountedEntry(keyword, id, least, most),
            _ => null,
        };

    static LootEntry CreateCountedEntry(string keyword, string id, int min, int max)
    {
        var range = new ChanceShortItemDto
        {
            Item = ParseType(keyword).Of(id, min),
            MinCount = min,
            MaxCount = max,
        };
        return new(keyword, range.Item, range);
    }

    static int? ParseNumber(string text) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : null;
}

/// <summary>An item that a chest can contain.</summary>
/// <param name="Keyword">The keyword as it was written.</param>
/// <param name="Range">The possible amounts; null for a recipe and for a kind of gear.</param>
public sealed record LootEntry(string Keyword, ShortItemDto Item, ChanceShortItemDto Range = null);
