namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Spells;
using Korvo.Protocol;

/// <summary>
/// Changes the player's gear, currencies and spells together, and checks whether there is room for new items.
/// </summary>
public sealed class ItemHelper(
    ArtifactsStorage artifactsStorage,
    PlayerCurrencies playerCurrencies,
    SpellStorage spellStorage,
    CraftDetailedInfo.Factory detailedInfoFactory
)
{
    /// <summary>Adds items to the player's gear, currencies and spells, or removes them.</summary>
    /// <param name="changedItems">The changes of the counts. They are negative for removed items.</param>
    public void MakenIventoryChanges(List<InventoryItemDto> changedItems)
    {
        // Raises OnDataUpdated although the currencies and spells still have their old counts. Its handlers only read
        // gear.
        artifactsStorage.IncrementalChangeItem(changedItems);
        playerCurrencies.IncrementalChangeCurrencyItem(changedItems);
        spellStorage.IncrementalChangeSpell(changedItems);

        // The inventory also lists the currencies and spells.
        artifactsStorage.UpdateCurrencies(playerCurrencies.AllResources);
        artifactsStorage.UpdateSpells(spellStorage.Spells);
        artifactsStorage.RecalculateInventoryCategories();
    }

    /// <summary>Makes all counts negative, to turn a list of spent items into a list of changes.</summary>
    public void SetCountToNegative(List<InventoryItemDto> craftResponseSpentItems)
    {
        foreach (var record in craftResponseSpentItems)
            if (record.Count > 0)
                record.Count = -record.Count;
    }

    /// <summary>Whether the player has no room for the item.</summary>
    public bool IsFull(ItemBase targetItem)
    {
        string id = targetItem.ItemId;
        var (owned, limit) = targetItem switch
        {
            ICountLimit limited => (artifactsStorage.GetItemCountByTemplate(id), limited.Limit),
            SpellItem when spellStorage.GetSpellById(id) is { } spell => (spell.ItemCount, targetItem.Limit),
            SpellItem => (0, PlayerLimits.DEFAULT_LIMIT), // A spell that the player has never had always fits.
            // Uses the limit of the player's own currency, because a price or a reward has no limit.
            _ when playerCurrencies.GetCurrencyItem(id) is { } currency => (currency.ItemCount, currency.Limit),
            // Other items have no limit of their own. Some need an inventory slot, which is checked below.
            _ => (0, PlayerLimits.DEFAULT_LIMIT),
        };
        return InventoryRules.IsFull(
            targetItem.ItemType,
            targetItem.ItemCount,
            owned,
            limit,
            artifactsStorage.IsInventoryFull
        );
    }

    /// <summary>Collects what crafting the recipe now would require and use up.</summary>
    public CraftDetailedInfo GetCraftInfo(CraftItem recipe)
    {
        var info = detailedInfoFactory.Create();
        info.SetCraftItem(recipe);
        info.DetectIsSimpleCraft(); // Both conditions below depend on its result.

        // If battles can bring everything that is missing, no other crafts are needed.
        bool isChain = !info.IsSimpleCraft && !info.IsNeedStartAutoBattle;
        if (isChain)
            info.CollectUsedResourcesForChainCraft();
        return info;
    }
}
