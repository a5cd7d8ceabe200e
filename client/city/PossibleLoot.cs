namespace Korvo.Game.DTO;

using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>
/// What a citizen's battles may bring, read from his quest's text. An entry that cannot be read is left out, and costs
/// no other.
/// </summary>
sealed class PossibleLoot(string text, ItemFactory itemFactory)
{
    readonly List<LootEntry> _entries = ChestLoot.Parse(text);

    /// <summary>The lowest and the highest of all gear; without any, no rarity lies between them.</summary>
    public (Rarity Least, Rarity Most) Rarities =>
        _entries.Select(entry => entry.Item).OfType<ItemTypeRewardItemDto>().ToList() is { Count: > 0 } gear
            ? (gear.Min(kind => kind.minRarity), gear.Max(kind => kind.maxRarity))
            : (Rarity.Astral, Rarity.Common);

    /// <summary>The entries of one keyword, which counts things of this type.</summary>
    public List<ItemBase> Of(string keyword, ItemType type) =>
        [
            .. _entries
                .Where(entry => entry.Keyword == keyword && entry.Range != null)
                .Select(entry =>
                {
                    entry.Item.Type = type;
                    return itemFactory.GetItem(entry.Item, entry.Range);
                })
                .Where(item => item != null),
        ];

    public List<ItemBase> Gear() =>
        [
            .. _entries
                .Select(entry => entry.Item)
                .OfType<ItemTypeRewardItemDto>()
                .Select(kind => itemFactory.GetItem(kind, null))
                .Where(item => item != null)
                .Order(),
        ];
}
