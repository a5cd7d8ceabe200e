namespace Korvo.Game.Player;

using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Spells;
using Korvo.Protocol;

/// <summary>
/// Treats the three stores of what the player owns as one: changes them together, and knows where there is room.
/// </summary>
public sealed class ItemHelper(
    ArtifactsStorage artifactsStorage,
    PlayerCurrencies playerCurrencies,
    SpellStorage spellStorage,
    CraftDetailedInfo.Factory detailedInfoFactory
)
{
    /// <param name="changedItems">Records whose counts are signed changes.</param>
    public void MakenIventoryChanges(List<InventoryItemDto> changedItems)
    {
        artifactsStorage.IncrementalChangeItem(changedItems);
        playerCurrencies.IncrementalChangeCurrencyItem(changedItems);
        spellStorage.IncrementalChangeSpell(changedItems);
        artifactsStorage.UpdateCurrencies(playerCurrencies.AllResources);
        artifactsStorage.UpdateSpells(spellStorage.Spells);
        artifactsStorage.RecalculateInventoryCategories();
    }

    /// <summary>Turns a list of what was spent into a list of changes.</summary>
    public void SetCountToNegative(List<InventoryItemDto> craftResponseSpentItems)
    {
        foreach (var record in craftResponseSpentItems)
            if (record.Count > 0)
                record.Count = -record.Count;
    }

    public bool IsFull(ItemBase targetItem)
    {
        string id = targetItem.ItemId;
        var (owned, limit) = targetItem switch
        {
            ICountLimit catalyst => (artifactsStorage.GetItemCountByTemplate(id), catalyst.Limit),
            SpellItem when spellStorage.GetSpellById(id) is { } spell => (spell.ItemCount, targetItem.Limit),
            // The item may be a price or a reward; only the player's own currency knows its limit.
            not SpellItem when playerCurrencies.GetCurrencyItem(id) is { } stored => (stored.ItemCount, stored.Limit),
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

    /// <summary>What it would take to make the recipe now.</summary>
    public CraftDetailedInfo GetCraftInfo(CraftItem recipe)
    {
        var info = detailedInfoFactory.Create();
        info.SetCraftItem(recipe);
        info.DetectIsSimpleCraft();
        if (!info.IsSimpleCraft && !info.IsNeedStartAutoBattle)
            info.CollectUsedResourcesForChainCraft();
        return info;
    }
}
