namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

// The actions for the craft slots. The selected slot stays in the cache until the request is sent, also while popups
// are open.
public sealed partial class CityWindow
{
    [Authored("tooltip")]
    SceneObject _forceUpgradeTooltip;
    Player _player;
    CacheDataController _cacheDataController;
    CraftController _craftController;
    CraftStorage _craftStorage;
    TimeoutedPopupsHandler _timeoutedPopupsHandler;

    [Inject]
    void ConstructCrafts(
        Player player,
        CacheDataController cache,
        CraftController crafts,
        TimeoutedPopupsHandler questions
    )
    {
        _player = player;
        _craftStorage = player.CraftStorage;
        _cacheDataController = cache;
        _craftController = crafts;
        _timeoutedPopupsHandler = questions;
    }

    CraftSlot SelectedSlot
    {
        get => _cacheDataController.GetData<CraftSlot>(UIConst.CRAFT_SELECTED_SLOT_CACHE_NAME);
        set => _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_SLOT_CACHE_NAME, value);
    }

    public void HideCraftTooltip() => _forceUpgradeTooltip.SetActive(false);

    void SubscribeToCrafts()
    {
        Subscribe(CRAFT_SLOT_CLICK_TAKE_RESULT, PickUpCraftItem);
        Subscribe(TRY_SPEED_UP_CRAFT_ITEM, TrySpeedUpCraftItem);
        Subscribe(TryShowSpeedUpMergePopup, ShowRunningMerge);
        Subscribe(PROCESS_SPEED_UP_CRAFT_ITEM, ProcessSpeedUpCraftItem);
        Subscribe(CRAFT_SLOT_TAKE_INTERMEDIATE_RESULT, TryTakeIntermediateResult);
        Subscribe<UpdateCraftTooltipSignal>(UpdateCraftTooltip);
        Subscribe<UseTimeStoneSignal>(UseTimeStone);
    }

    void PickUpCraftItem()
    {
        if (SelectedSlot is { } slot)
            _craftController.CollectOrOfferRoom(
                slot,
                pays =>
                {
                    var handler = CreateResultHandler(slot, isSpeedUp: false);
                    _craftController.TakeItem(slot.CraftUid, isAutoTake: false, handler, ignoreFullInventory: pays);
                    SelectedSlot = null;
                }
            );
    }

    void TrySpeedUpCraftItem()
    {
        if (SelectedSlot is not { } slot)
            return;
        if (slot.craftItem.SpeedUpCostInRubies is { ItemCount: not 0 and var rubies })
            _timeoutedPopupsHandler.TryShowUseRubies(rubies, SpeedUp, null);
        else
            SpeedUp();

        void SpeedUp() =>
            _craftController.CollectOrOfferRoom(
                slot,
                pays =>
                {
                    var handler = CreateResultHandler(slot, isSpeedUp: true);
                    if (slot.IsChainCraft)
                        _craftController.SpeedUpChainCraft(slot.CraftUid, handler, ignoreFullInventory: pays);
                    else
                        _craftController.SpeedUpItem(slot.CraftUid, handler, ignoreFullInventory: pays);
                    SelectedSlot = null;
                }
            );
    }

    void UseTimeStone(UseTimeStoneSignal signal)
    {
        if (signal.CraftSlot is not { } slot)
            return;
        if (signal.IsProgressOverflow)
            _craftController.CollectOrOfferRoom(slot, Use);
        else
            Use(pays: false);

        void Use(bool pays) =>
            _craftController.UseTimeStoneItem(slot, signal.StoneItem, CreateResultHandler(slot, isSpeedUp: true), pays);
    }

    void TryTakeIntermediateResult()
    {
        if (SelectedSlot is { } slot)
            _craftController.CollectOrOfferRoom(
                slot,
                pays => _craftController.TakeIntermediateCraft(slot.CraftUid, pays)
            );
    }

    /// <summary>
    /// Returns the callback that shows the result: merges may open a popup, everything else flies to the storage.
    /// </summary>
    CraftTaken CreateResultHandler(CraftSlot slot, bool isSpeedUp) =>
        IsNeedMergePopup(slot) ? CreatePopupHandler(slot, isSpeedUp) : CreateFlightHandler(slot, isSpeedUp);

    void ProcessSpeedUpCraftItem()
    {
        if (_player.AccountInfo.IsSpeedUpLogicEnabled)
        {
            Raise(CRAFT_SLOT_CLICK_SHOW_SPEED_UP_NODE);
        }
        else if (_craftStorage.GetRecipeData(SelectedSlot?.craftItem.ItemId) is { } recipe)
        {
            _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME, recipe);
            _craftStorage.IsNeedHidePaginators = true;
            Raise(SHOW_CRAFT_ITEM_POPUP_NODE);
        }
    }

    void UpdateCraftTooltip(UpdateCraftTooltipSignal signal)
    {
        var tooltip = _forceUpgradeTooltip.Transform;
        tooltip.Position = new(signal.Position, tooltip.Position.Z);
        if (!signal.IsNeedShow || _craftController.IsRequestsInProcess(signal.Slot.CraftUid))
            return;
        var shown = _cacheDataController.GetData<CraftSlot>(UIConst.CRAFT_SELECTED_SLOT_FOR_TOOLTIP_CACHE_NAME);
        bool isOpen = _forceUpgradeTooltip.ActiveSelf;
        HideCraftTooltip(); // clears what was selected for the previous slot
        if (isOpen && shown == signal.Slot)
            return;
        _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_SLOT_FOR_TOOLTIP_CACHE_NAME, signal.Slot);
        _forceUpgradeTooltip.SetActive(true);
    }
}
