namespace Korvo.UI.Window;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Presentation;
using Korvo.Protocol;

// Lets the results of a craft fly from its slot to the storage.
public sealed partial class CityWindow
{
    [Authored("fly")]
    FlyItemComponent _flyItemComponent;

    /// <summary>Contains the craft slots, in the order of the running crafts. The results fly from there.</summary>
    [Authored("slots")]
    RectTransform _flyTransform;

    [Authored("hurried")]
    EventReference _craftCollectSoundEvent;
    ItemFactory _itemFactory;
    DynamicConfig _dynamicConfig;

    [Inject]
    void ConstructFlights(ItemFactory itemFactory, DynamicConfig dynamicConfig)
    {
        _itemFactory = itemFactory;
        _dynamicConfig = dynamicConfig;
    }

    /// <summary>
    /// Creates the callback that shows the result. The position of the slot is read now, because the slot no longer
    /// exists when the server replies.
    /// </summary>
    CraftTaken CreateFlightHandler(CraftSlot slot, bool isSpeedUp)
    {
        int index = _craftStorage.GetCraftSlotIndex(slot);
        var place = index < _flyTransform.ChildCount ? (RectTransform)_flyTransform.Children[index] : _flyTransform;
        var start = _flyItemComponent.CreateStartPointData(place);
        var startOfRest = _flyItemComponent.CreateStartPointData(place);
        startOfRest.OverrideMaxCount = true;
        startOfRest.MaxCount = 1;

        return (rewards, isOffered, isDoubled, isRarityIncreased) =>
        {
            if (rewards == null || !IsAlive)
                return;

            var isMain = rewards.ToLookup(reward =>
                !slot.IsChainCraft || IsSameKind(reward, slot.craftItem.MainItemResult)
            );
            start.IsRewardDoubled = isDoubled;
            start.IsRarityIncreased = isRarityIncreased;
            // No burst, because the old icon would still shake at the slot when the new ones have arrived.
            start.IsImprovedBurst &= !isDoubled && !isRarityIncreased;
            FlyRewards(isMain[true], start);
            FlyRewards(isMain[false], startOfRest);

            if (slot.IsMergeRecipe && !isOffered && !rewards.Exists(reward => IsMerged(reward, slot)))
                _notificationController.ShowToast("merge.failed");
            if (isSpeedUp)
                _gameMessenger.RaiseEvent(new PlayAudioEventSignal(_craftCollectSoundEvent, delay: 0));
        };
    }

    /// <summary>
    /// Whether the reward is the improved item of a successful merge. After a failure, one of the two merged items is
    /// returned, which looks much the same when it flies.
    /// </summary>
    bool IsMerged(InventoryItemDto reward, CraftSlot slot) =>
        _itemFactory.GetItem(reward)?.ItemRarity >= slot.craftItem.MainItemResult.ItemRarity;

    bool IsSameKind(InventoryItemDto reward, ItemBase result) =>
        result.IsSupportBaseId
            ? _itemFactory.GetItem(reward)?.BaseId == result.BaseId
            : reward.TemplateId == result.ItemId;

    void FlyRewards(IEnumerable<InventoryItemDto> rewards, StartPointData start)
    {
        foreach (var stack in rewards.GroupBy(reward => reward.TemplateId))
        {
            var item = CreateItem(stack.Key, stack.First().Types, stack.Sum(reward => reward.Count));
            if (item == null)
                continue;

            var itemAtStart = start.IsRarityIncreased ? CreateWithLowerRarity(item) : item;
            if (itemAtStart != null)
                _flyItemComponent.CreateFlyingItem(itemAtStart, item, start);
        }
    }

    ItemBase CreateWithLowerRarity(ItemBase item) =>
        item is ItemArtifact && _dynamicConfig.GetArtifactWithLowerRarity(item.BaseId, item.ItemRarity) is { } lower
            ? CreateItem(lower.ID, item.ItemType, item.ItemCount)
            : null;

    ItemBase CreateItem(string id, ItemType type, long count) => _itemFactory.GetItem(type.Of(id, count));
}
