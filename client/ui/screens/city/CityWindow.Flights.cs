namespace Korvo.UI.Window;

using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Presentation;
using Korvo.Protocol;

// What a craft has given flies from its slot to the storage.
public sealed partial class CityWindow
{
    [Authored("fly")]
    FlyItemComponent _flyItemComponent;

    /// <summary>Where results fly from: its children are the slots, in the order of the running crafts.</summary>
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

    /// <summary>The place is noted now: when the reply has come, the slot is gone.</summary>
    CraftTaken FlightFrom(CraftSlot slot, bool isSpeedUp)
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
            // A bursting icon would still be shaking at its slot when those that it turns into have long arrived.
            start.IsImprovedBurst &= !isDoubled && !isRarityIncreased;
            Fly(isMain[true], start);
            Fly(isMain[false], startOfRest);
            if (slot.IsMergeRecipe && !isOffered && !rewards.Exists(reward => IsMerged(reward, slot)))
                _notificationController.ShowToast("merge.failed");
            if (isSpeedUp)
                _gameMessenger.RaiseEvent(new PlayAudioEventSignal(_craftCollectSoundEvent, 0));
        };
    }

    /// <summary>
    /// Whether the merge has made something better. If it has failed, one of the two pieces comes back, and its flight
    /// looks much like a success.
    /// </summary>
    bool IsMerged(InventoryItemDto reward, CraftSlot slot) =>
        _itemFactory.GetItem(reward, null, Rarity.None)?.ItemRarity >= slot.craftItem.MainItemResult.ItemRarity;

    bool IsSameKind(InventoryItemDto reward, ItemBase result) =>
        result.IsSupportBaseId
            ? _itemFactory.GetItem(reward, null, Rarity.None)?.BaseId == result.BaseId
            : reward.TemplateId == result.ItemId;

    void Fly(IEnumerable<InventoryItemDto> rewards, StartPointData start)
    {
        foreach (var alike in rewards.GroupBy(reward => reward.TemplateId))
        {
            if (ItemOf(alike.Key, alike.First().Types, alike.Sum(reward => reward.Count)) is not { } item)
                continue;
            if ((start.IsRarityIncreased ? OneRarityBelow(item) : item) is { } atFirst)
                _flyItemComponent.CreateFlyingItem(atFirst, item, start);
        }
    }

    ItemBase OneRarityBelow(ItemBase item) =>
        item is ItemArtifact && _dynamicConfig.GetArtifactWithLowerRarity(item.BaseId, item.ItemRarity) is { } lower
            ? ItemOf(lower.ID, item.ItemType, item.ItemCount)
            : null;

    ItemBase ItemOf(string id, ItemType type, long count) => _itemFactory.GetItem(type.Of(id, count), null);
}
