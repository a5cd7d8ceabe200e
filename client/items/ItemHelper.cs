namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Spells;

/// <summary>Answers for an item of any kind whether the player has room for more of it.</summary>
public sealed class ItemHelper(ArtifactsStorage artifactsStorage, PlayerCurrencies playerCurrencies, SpellStorage spellStorage)
{
    public bool IsFull(ItemBase targetItem) => targetItem switch
    {
        ItemArtifact => artifactsStorage.IsInventoryFull,
        SpellItem => IsFull(spellStorage.GetSpellById(targetItem.ItemId), targetItem.Limit),
        // The item may be a price or a reward; only the player's own currency knows its limit.
        _ => playerCurrencies.GetCurrencyItem(targetItem.ItemId) is { } stored && IsFull(stored, stored.Limit),
    };

    static bool IsFull(ItemBase stored, long limit) => stored != null && limit != PlayerLimits.DEFAULT_LIMIT && stored.ItemCount >= limit;
}
