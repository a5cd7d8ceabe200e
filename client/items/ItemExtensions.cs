/*
 * Turns three kinds of reward list into the same text by reducing each entry to an id and a count
 * for one shared formatter.
 */
namespace Korvo.Extensions;

using Korvo.Game.DTO;

/// <summary>Formats rewards for the server's analytics: <c>{"rewards": [{"wood":5},{"soft":100}]}</c>.</summary>
public static class ItemExtensions
{
    [Unused]
    public static string ConvertRewardToString(this List<ItemBase> rewards) =>
        FormatRewards(rewards?.Select(item => (item.ItemId, item.ItemCount)));

    public static string ConvertRewardToString(this List<InventoryItemDto> rewards) =>
        FormatRewards(rewards?.Select(record => (record.TemplateId, record.Count)));

    public static string ConvertRewardToString(this List<ShortItemDto> rewards) =>
        FormatRewards(rewards?.Select(record => (record.Id, record.Value)));

    /// <summary>
    /// A null list gives an empty string, but an empty list still gives {"rewards": []}. The
    /// invariant culture keeps a negative count's sign independent of the device's language.
    /// </summary>
    static string FormatRewards(IEnumerable<(string Id, long Count)> rewards) =>
        rewards == null
            ? ""
            : $$"""{"rewards": [{{string.Join(',', rewards.Select(reward => FormattableString.Invariant($$"""{"{{reward.Id}}":{{reward.Count}}}""")))}}]}""";
}
