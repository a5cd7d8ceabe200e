namespace Korvo.Game.Controllers;

using Korvo.App;
using Korvo.Const;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>
/// Sends analytics events for crafts. After a very good result, the player may be asked for a rating.
/// </summary>
public sealed class CraftStatistics(
    DynamicConfig dynamicConfig,
    ArtifactsStorage artifactsStorage,
    RateUsService rateUsService,
    IPrefsStorageController prefs
)
{
    public void SendTakenCraftStatistics(CraftSlot craftSlot, CraftCollectResultModel result)
    {
        if (craftSlot == null)
            return;

        var recipe = craftSlot.craftItem;
        int masterLevel = result.BuildingMaster?.Level ?? 0;
        foreach (var gear in result.Reward.Select(FindEquipment).Where(gear => gear != null))
        {
            TriggerRateUsIfRare(gear.Rarity);
            if (gear.Rarity == Rarity.Epic && !craftSlot.IsMergeRecipe)
                VantorLog.PrecreatedLogs.SendFirstEpicCraftComplete(recipe.Uid); // not only the first, despite the name
        }

        string items = DescribeRewards(result.Reward, reward => FindEquipment(reward)?.Level ?? 0);
        if (!craftSlot.IsMergeRecipe)
        {
            VantorLog.PrecreatedLogs.SendCraftComplete(recipe.Uid, items, masterLevel);
            AppsflyerAccumulativeEventController.Event("craft");
        }
        else if (result.Reward is [var merged, ..])
        {
            VantorLog.PrecreatedLogs.SendMergeComplete(
                items,
                masterLevel,
                IsSuccess(recipe, merged),
                result.CatalystTemplateId
            );
            AppsflyerAccumulativeEventController.Event("merge");
            VantorLog.PrecreatedLogs.SendMergeComplete(); // "FirstMergeComplete", but not only for the first merge
        }
    }

    /// <param name="secondsLeft">The remaining time when the player sped up the craft.</param>
    public void SendSpeedUpStatistics(CraftSlot craftSlot, CraftCollectResultModel result, int secondsLeft)
    {
        foreach (var reward in result.Reward)
            TriggerRateUsIfRare(GetItemRarity(reward.TemplateId));
        VantorLog.PrecreatedLogs.SendCraftSpeedUp();
        if (craftSlot == null)
            return;

        var recipe = craftSlot.craftItem;
        int masterLevel = result.BuildingMaster?.Level ?? 0;
        string items = DescribeRewards(result.Reward, reward => GetItemLevel(reward.TemplateId));
        float ratio = recipe.CraftTime == 0 ? 0 : (float)secondsLeft / recipe.CraftTime;
        var price = result.Spend?.FirstOrDefault();
        long paid = price?.Count ?? 0;
        string currency = price?.TemplateId ?? "";

        if (!craftSlot.IsMergeRecipe)
            VantorLog.PrecreatedLogs.SendBoostCraft(items, recipe.Uid, masterLevel, paid, currency, ratio, secondsLeft);
        else if (result.Reward is [var merged, ..])
            VantorLog.PrecreatedLogs.SendBoostMerge(
                items,
                IsSuccess(recipe, merged),
                result.CatalystTemplateId,
                masterLevel,
                paid,
                currency,
                ratio,
                secondsLeft
            );
    }

    /// <summary>Sends an analytics event for a used time stone.</summary>
    public static void SendTimeStoneStatistic(CraftItem recipe, string stone, int stoneSeconds, int secondsLeft)
    {
        bool isMerge = recipe.RecipeType == RecipeTypes.Merge;
        bool isMoreThanEnough = stoneSeconds > secondsLeft;
        VantorLog.PrecreatedLogs.SendTimeStoneBoostCraft(
            new()
            {
                TimeStoneTemplateId = stone,
                TargetItemTemplateId = recipe.MainItemResult.BaseId,
                TargetItemRarity = isMerge ? $"{recipe.ItemRarity}" : "",
                CraftType = isMerge ? UseTimeStoneDataStatistic.Type.Merge : UseTimeStoneDataStatistic.Type.Craft,
                // If the stone saves more time than is left, these two are the wrong way round. Swapping them would
                // make new events incomparable with old ones.
                BoostTimeSec = isMoreThanEnough ? stoneSeconds - secondsLeft : stoneSeconds,
                SpareTimeSec = isMoreThanEnough ? secondsLeft : 0,
            }
        );
    }

    /// <summary>Returns none if the player does not have this gear.</summary>
    Rarity GetItemRarity(string artifactId) => artifactsStorage.GetArtifact(artifactId)?.ItemRarity ?? Rarity.None;

    /// <summary>Returns 0 if the player does not have this gear.</summary>
    int GetItemLevel(string artifactId) => artifactsStorage.GetArtifact(artifactId)?.ItemLevel ?? 0;

    ItemArtifactDTO FindEquipment(InventoryItemDto reward) =>
        reward is { Types: ItemType.ITEM, Subtypes: ItemType.ITEM }
            ? dynamicConfig.ArtifactsMap.GetValueOrDefault(reward.TemplateId)
            : null;

    /// <summary>Lets the game ask for a rating if the player has just got something very rare.</summary>
    void TriggerRateUsIfRare(Rarity rarity)
    {
        if (rarity > Rarity.Epic && rateUsService.IsRateUsAvailable())
            prefs.SaveInt(PlayerPrefsConst.IS_RATE_US_TRIGGERED, UIConst.RATE_US_REASON_CRAFT);
    }

    /// <summary>Whether the merge has produced the item that its recipe promises.</summary>
    static bool IsSuccess(CraftItem merge, InventoryItemDto merged) => merged.TemplateId == merge.MainItemResult.ItemId;

    static string DescribeRewards(List<InventoryItemDto> rewards, Func<InventoryItemDto, int> level) =>
        string.Join(';', rewards.Select(reward => $"{reward.TemplateId}_{level(reward)}"));
}
