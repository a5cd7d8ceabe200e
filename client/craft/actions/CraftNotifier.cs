namespace Korvo.Game.Controllers;

using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Protocol;
using Korvo.Settings;
using Korvo.UI;

/// <summary>Notifies the player if a craft has produced more items than its recipe promises, or a rarer one.</summary>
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
        if (matching is not [.., var main])
            return;
        if (matching.Sum(reward => reward.Count) / (isDoubled ? 2 : 1) > promised.ItemCount)
            Show(CraftNotificationType.IncreasedCount, "side_notification_widget.result_doubled".Translate(), main);
        if (promised.ItemType is ItemType.ITEM or ItemType.CATALYST && !isOffered)
            ShowIncreasedRarity(main, promised, isRarityIncresed);
    }

    public void ShowDoubledGrind(IEnumerable<ItemBase> loot)
    {
        foreach (var item in loot)
            notificationController.ShowSideNotification(
                grindNoteFactory.Create(CraftNotificationType.GrindDoubleReward, item)
            );
    }

    /// <summary>
    /// Notifies the player of a higher rarity. If it is at least two levels higher, shows a screen instead, unless the
    /// equipment's level is too low to be useful.
    /// </summary>
    void ShowIncreasedRarity(InventoryItemDto reward, ItemBase promised, bool isRarityIncresed)
    {
        var (rarity, effectiveLevel) = GetConfigItemRarity(reward);
        int steps = rarity - promised.ItemRarity - (isRarityIncresed ? 1 : 0);
        if (steps < 1)
            return;
        if (promised.ItemType == ItemType.ITEM && steps > 1 && effectiveLevel >= craftStorage.ArtifactMaxLevel)
        {
            rewardModel.AddRewards(
                new CraftRarityContainer { ResultItem = reward },
                uiSettings.Value?.GetNotificationRarityText(rarity),
                true
            );
            return;
        }
        if (isRarityIncresed)
        {
            if (dynamicConfig.GetArtifactWithLowerRarity(promised.BaseId, rarity) is not { } lower)
                return;
            reward = InventoryItemDto.CloneWithoutCustomization(reward);
            reward.TemplateId = lower.ID;
        }
        Show(CraftNotificationType.IncreasedRarity, "see SideNotificationWidget", reward);
    }

    (Rarity Rarity, float EffectiveLevel) GetConfigItemRarity(InventoryItemDto reward)
    {
        if (reward.Types == ItemType.CATALYST)
            return dynamicConfig.TryGetCatalystItemTemplate(reward.TemplateId, out var catalyst)
                ? (catalyst.Rarity, 0)
                : (Rarity.None, 0);
        return dynamicConfig.TryGetArtifactConfig(reward.TemplateId, out var gear)
            ? (gear.Rarity, gear.EffectiveLevel)
            : default;
    }

    /// <summary>Whether both are the same item. The rarity is ignored.</summary>
    bool IsSameItem(InventoryItemDto reward, ItemBase promised) =>
        promised switch
        {
            _ when reward.Types != promised.ItemType && reward.Subtypes != promised.ItemType => false,
            { IsSupportBaseId: false } => reward.TemplateId == promised.ItemId,
            ItemArtifact => dynamicConfig.TryGetArtifactConfig(reward.TemplateId, out var gear)
                && gear.BID == promised.BaseId,
            ItemCatalyst => dynamicConfig.TryGetCatalystItemTemplate(reward.TemplateId, out var catalyst)
                && catalyst.BaseId == promised.BaseId,
            _ => false,
        };

    void Show(CraftNotificationType type, string text, InventoryItemDto item) =>
        notificationController.ShowSideNotification(craftNoteFactory.Create(type, text, item));
}
