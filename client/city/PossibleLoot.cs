namespace Korvo.Game.DTO;

using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>
/// The possible rewards of a citizen's battles, parsed from the text of the quest. Entries that cannot be read are
/// skipped.
/// </summary>
sealed class PossibleLoot(string text, ItemFactory itemFactory)
{
    readonly List<LootEntry> _entries = ChestLoot.Parse(text);

    /// <summary>
    /// The lowest and highest rarity of the gear. If there is no gear, the lowest is above the highest.
    /// </summary>
    public (Rarity Least, Rarity Most) Rarities
    {
        get
        {
            var gear = _entries.Select(entry => entry.Item).OfType<ItemTypeRewardItemDto>().ToList();
            if (gear.Count == 0)
                return (Rarity.Astral, Rarity.Common); // an empty range
            return (gear.Min(kind => kind.minRarity), gear.Max(kind => kind.maxRarity));
        }
    }

    /// <summary>Creates the items of all entries with this keyword.</summary>
    public List<ItemBase> CreateItems(string keyword, ItemType type) =>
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

    public List<ItemBase> CreateGear() =>
        [
            .. _entries
                .Select(entry => entry.Item)
                .OfType<ItemTypeRewardItemDto>()
                .Select(kind => itemFactory.GetItem(kind))
                .Where(item => item != null)
                .Order(),
        ];
}
