namespace Korvo.Game.DTO;

using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>Parses the possible contents of a chest, and groups them as its screen shows them.</summary>
public static class ChestItemsParser
{
    public const string RECIPE = "recipe";
    public const string ITEM_ARTIFACT = "item";
    public const string CATALYST = "catalyst";
    public const string SKIN = "skin";
    public const string COIN = "coin";
    public const string STONE = "stone";
    public const string DYE = "color";
    public const string RUNE = "rune";
    public const string ENCHANT_ITEM = "enchant_item";
    public const string TIME_SCROLL = "time_scroll";
    public const string PREMIUM = "premium";

    [Unused]
    public static ItemType StringToType(string str) => ChestLoot.ParseType(str);

    /// <summary>Returns the entries by keyword, in the order of the text.</summary>
    /// <param name="skipped">Called with each entry that cannot be read.</param>
    public static OrderedDictionary<string, List<ItemWrapper>> ParseData(
        string rawData,
        Action<string> skipped = null
    ) =>
        new(
            ChestLoot
                .Parse(rawData, skipped)
                .GroupBy(entry => entry.Keyword, entry => new ItemWrapper(entry.Item, entry.Range))
                .Select(group => KeyValuePair.Create(group.Key, group.ToList()))
        );
}

/// <summary>
/// A possible content of a chest. ChanceItem contains the range of counts; it is null for gear types and recipes.
/// </summary>
public sealed record ItemWrapper(ShortItemDto Item, ChanceShortItemDto ChanceItem);
