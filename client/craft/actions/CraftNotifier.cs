namespace Korvo.Game.Controllers;

using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Protocol;
using Korvo.Settings;
using Korvo.UI;

/// <summary>
/// Notifies the player if a craft has produced more items than its recipe promises, or a rarer one, and if the loot of
/// an expedition was doubled.
/// </summary>
public sealed class CraftNotifier(
    DynamicConfig dynamicConfig,
    CraftStorage craftStorage,
    RewardModel rewardModel,
    NotificationController notificationController,
    SpecialReactiveProperty<UISettings> uiSettings,
    CraftNotificationData.Factory craftNoteFactory,
    GrindDoubleRewardNotificationData.Factory grindNoteFactory
)
{
    /// <summary>
    /// Compares the result with the recipe. Ignores extra items and rarity from a modifier, because they are shown
    /// elsewhere. Also ignores the rarity if the craft comes with an offer, because the offer shows it.
    /// </summary>
    public void EmmitSideNotifications(
        List<InventoryItemDto> rewards,
        bool isOffered,
        bool isDoubled,
        bool isRarityIncresed,
        CraftSlot craftSlot
    )
    {
        if (craftSlot?.craftItem.MainItemResult is not { } promised)
            return;

        var matching = rewards.FindAll(reward => IsSameItem(reward, promised));
        if (matching.Count == 0)
            return;
        var shownReward = matching[^1];

        long count = matching.Sum(reward => reward.Count);
        long countWithoutModifier = isDoubled ? count / 2 : count;
        if (countWithoutModifier > promised.ItemCount)
            Show(
                CraftNotificationType.IncreasedCount,
                "side_notification_widget.result_doubled".Translate(),
                shownReward
            );

        bool hasRarities = promised.ItemType is ItemType.ITEM or ItemType.CATALYST;
        if (hasRarities && !isOffered)
            ShowIncreasedRarity(shownReward, promised, isRarityIncresed);
    }

    public void ShowDoubledGrind(IEnumerable<ItemBase> loot)
    {
        foreach (var item in loot)
            notificationController.ShowSideNotification(
                grindNoteFactory.Create(CraftNotificationType.GrindDoubleReward, item)
            );
    }

    /// <summary>
    /// Notifies the player of a higher rarity. If the rarity is at least two steps higher, and the gear is still
    /// valuable for the player, shows a screen instead.
    /// </summary>
    void ShowIncreasedRarity(InventoryItemDto reward, ItemBase promised, bool isRarityIncresed)
    {
        var (rarity, effectiveLevel) = GetConfigItemRarity(reward);
        int stepsByModifier = isRarityIncresed ? 1 : 0;
        int steps = rarity - promised.ItemRarity - stepsByModifier;
        if (steps < 1)
            return;

        bool isValuableGear = promised.ItemType == ItemType.ITEM && effectiveLevel >= craftStorage.ArtifactMaxLevel;
        if (isValuableGear && steps > 1)
        {
            rewardModel.AddRewards(
                new CraftRarityContainer { ResultItem = reward },
                uiSettings.Value?.GetNotificationRarityText(rarity),
                isNeedCreateFlyItems: true
            );
            return;
        }

        if (isRarityIncresed)
        {
            // Shows the item as it would be without the modifier, which only affects gear.
            var lower = dynamicConfig.GetArtifactWithLowerRarity(promised.BaseId, rarity);
            if (lower == null) // missing in the tables
                return;
            reward = InventoryItemDto.CloneWithoutCustomization(reward);
            reward.TemplateId = lower.ID;
        }
        // The widget ignores this text, and shows the name of the rarity.
        Show(CraftNotificationType.IncreasedRarity, "see SideNotificationWidget", reward);
    }

    /// <summary>Returns the rarity of gear and catalysts, and the effective level of gear.</summary>
    (Rarity Rarity, float EffectiveLevel) GetConfigItemRarity(InventoryItemDto reward)
    {
        if (reward.Types == ItemType.CATALYST)
            return dynamicConfig.TryGetCatalystItemTemplate(reward.TemplateId, out var catalyst)
                ? (catalyst.Rarity, 0)
                : default;
        return dynamicConfig.TryGetArtifactConfig(reward.TemplateId, out var gear)
            ? (gear.Rarity, gear.EffectiveLevel)
            : default;
    }

    /// <summary>Whether both are the same item. The rarity is ignored.</summary>
    bool IsSameItem(InventoryItemDto reward, ItemBase promised)
    {
        if (reward.Types != promised.ItemType && reward.Subtypes != promised.ItemType)
            return false;
        if (!promised.IsSupportBaseId)
            return reward.TemplateId == promised.ItemId;

        return promised switch
        {
            ItemArtifact => dynamicConfig.TryGetArtifactConfig(reward.TemplateId, out var gear)
                && gear.BID == promised.BaseId,
            ItemCatalyst => dynamicConfig.TryGetCatalystItemTemplate(reward.TemplateId, out var catalyst)
                && catalyst.BaseId == promised.BaseId,
            _ => false,
        };
    }

    void Show(CraftNotificationType type, string text, InventoryItemDto item) =>
        notificationController.ShowSideNotification(craftNoteFactory.Create(type, text, item));
}
