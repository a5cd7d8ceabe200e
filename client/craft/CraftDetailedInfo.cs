/*
 * Decides how a craft can proceed by comparing the recipe's price with the player's stock.
 * SetCraftItem comes first, because both checks read the recipe. DetectIsSimpleCraft then looks
 * one level deep and resets the list of unobtainable items. CollectUsedResourcesForChainCraft adds
 * to that list while it walks down the recipes, noting stock changes in _usedItemsCount. The
 * properties combine the resulting flags, so IsNeedStartChainCraft has meaning only after both
 * checks.
 */
namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.GrindBattles;
using Korvo.Protocol;

/// <summary>What stands between the player and one craft: ingredients that he lacks, and whether expeditions or other crafts can bring them.</summary>
public sealed partial class CraftDetailedInfo(
    ArtifactsStorage artifactsStorage, DynamicConfig dynamicConfig, PlayerAccountInfo accountInfo, CraftStorage craftStorage,
    GrindBattlesStorage grindBattlesStorage)
{
    /// <summary>What the plan has added to the player's stock so far, or taken from it.</summary>
    readonly Dictionary<string, long> _usedItemsCount = [];
    /// <summary>
    /// Keyed by ItemId, so an ingredient met in several branches is listed once.
    /// </summary>
    readonly OrderedDictionary<string, ItemBase> _itemsWhatCanNotBeCrafted = [];
    CraftItem _recipe;
    bool _isHaveAllResources, _isNeedOnlyFirstLevelGrind, _isAllFirstLevelResourcesCanBeGrinded, _isAnyFirstLevelItemConNotBeCrafted;
    bool _chainHaveGrindResources, _isAnyItemConNotBeCrafted;

    /// <summary>Nothing is planned for the player, whether he has the ingredients or not: chains are for masters with super premium.</summary>
    public bool IsSimpleCraft => _isHaveAllResources
        || !(accountInfo.IsSuperPremium.Value && _isAllFirstLevelResourcesCanBeGrinded && !_isAnyFirstLevelItemConNotBeCrafted && _recipe.IsMaxUpgradeReached);
    public bool IsNeedStartAutoBattle => accountInfo.IsPremium.Value && _isNeedOnlyFirstLevelGrind && _isAllFirstLevelResourcesCanBeGrinded;
    public bool IsNeedStartChainCraft => !_isHaveAllResources && !_chainHaveGrindResources && !_isAnyItemConNotBeCrafted;
    public bool IsNeedShowRecipeAttention => _itemsWhatCanNotBeCrafted.Count > 0;

    public void SetCraftItem(CraftItem recipe) => _recipe = recipe;

    /// <summary>Looks at the recipe's own ingredients only.</summary>
    public void DetectIsSimpleCraft()
    {
        var missing = artifactsStorage.GetUnavailableItems(_recipe.PriceItems);
        var grinds = missing.Select(GrindOf).Where(grind => grind != null).ToList();
        _itemsWhatCanNotBeCrafted.Clear();
        foreach (var item in missing)
            if (GrindOf(item) == null && !IsItemCanBeCrafted(item, out _)) _itemsWhatCanNotBeCrafted.TryAdd(item.ItemId, item);

        _isHaveAllResources = missing.Count == 0;
        // Needs at least one missing item, and a grind entry for each: two out of three is not
        // enough.
        _isNeedOnlyFirstLevelGrind = grinds.Count > 0 && grinds.Count == missing.Count;
        // Also true when no missing item has a grind entry.
        _isAllFirstLevelResourcesCanBeGrinded = grinds.TrueForAll(grindBattlesStorage.FastGrindLogic.TryGetHighest100WinMission);
        _isAnyFirstLevelItemConNotBeCrafted = _itemsWhatCanNotBeCrafted.Count > 0;
    }

    /// <summary>Follows each missing ingredient down through the recipes that make it.</summary>
    public void CollectUsedResourcesForChainCraft()
    {
        _chainHaveGrindResources = false;
        Plan(_recipe);
        _isAnyItemConNotBeCrafted = _itemsWhatCanNotBeCrafted.Count > 0;
    }

    void Plan(CraftItem recipe)
    {
        foreach (var price in recipe.PriceItems)
        {
            artifactsStorage.IsHaveItem(price, out long owned, false);
            // The stock left after earlier bookings, counted as zero if they exceed it.
            long need = price.ItemCount, available = Math.Max(owned + _usedItemsCount.GetValueOrDefault(price.BaseId), 0);
            if (available >= need) Book(price, -need);
            else if (GrindOf(price) != null)
            {
                // Uses up what is left, so that a later branch cannot count the same pieces again.
                Book(price, -available);
                _chainHaveGrindResources = true;
            }
            else if (IsItemCanBeCrafted(price, out var source))
            {
                long yield = source.MainItemResult.ItemCount;
                // Each run books its own yield. With need 6, available 1 and yield 2, made goes 1,
                // 3, 5, so three runs leave 1 piece for later branches. With a yield of 0 the loop
                // would never end, hence the check.
                for (long made = available; made < need && yield > 0; made += yield) Plan(source);
                Book(price, -need);
            }
            else _itemsWhatCanNotBeCrafted.TryAdd(price.ItemId, price);
        }
        // The requested craft's own result is the goal, not stock for its ingredients, so only
        // intermediate products are booked.
        if (recipe.ItemId != _recipe.ItemId) Book(recipe.MainItemResult, recipe.MainItemResult.ItemCount);
    }

    void Book(ItemBase item, long change) => _usedItemsCount[item.BaseId] = _usedItemsCount.GetValueOrDefault(item.BaseId) + change;

    GrindBuyResourceDTO GrindOf(ItemBase item) => dynamicConfig.GrindBuyResourcesMap.GetValueOrDefault(item.ItemId);

    bool IsItemCanBeCrafted(ItemBase item, out CraftItem recipe)
    {
        // Only the first recipe whose result has the same BaseId is examined; if it is blocked or
        // its rarity is too low, no other is tried.
        recipe = craftStorage.AllPlayerRecipesMap.Values.Where(known => known.RecipeType == RecipeTypes.ItemRecipe)
            .Select(known => craftStorage.CreateCraftItem(known.Id)).FirstOrDefault(known => known?.MainItemResult?.BaseId == item.BaseId);
        return recipe != null && !recipe.IsChainCraftBlocked() && recipe.MainItemResult.ItemRarity >= item.ItemRarity;
    }

    public sealed class Factory : Factory<CraftDetailedInfo>;
}
