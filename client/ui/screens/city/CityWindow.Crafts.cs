namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

// The actions for the craft slots. CollectOrOfferRoom calls back if there is room for the result, or if the player pays
// for collecting it without room. The selected slot stays in the cache while popups are open, until the request is sent.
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
        Subscribe(PROCESS_SPEED_UP_CRAFT_ITEM, ShowRunningCraft);
        Subscribe(CRAFT_SLOT_TAKE_INTERMEDIATE_RESULT, TryTakeIntermediateResult);
        Subscribe<UpdateCraftTooltipSignal>(OnTooltipSignal);
        Subscribe<UseTimeStoneSignal>(UseTimeStone);
    }

    void PickUpCraftItem()
    {
        if (SelectedSlot is { } slot)
            _craftController.CollectOrOfferRoom(
                slot,
                ignoreFullInventory =>
                {
                    var handler = CreateResultHandler(slot, isSpeedUp: false);
                    _craftController.TakeItem(slot.CraftUid, isAutoTake: false, handler, ignoreFullInventory);
                    SelectedSlot = null;
                }
            );
    }

    void TrySpeedUpCraftItem()
    {
        var slot = SelectedSlot;
        if (slot == null)
            return;

        long rubies = slot.craftItem.SpeedUpCostInRubies?.ItemCount ?? 0;
        if (rubies == 0)
            SpeedUp();
        else
            _timeoutedPopupsHandler.TryShowUseRubies(rubies, SpeedUp, onCancel: null);

        void SpeedUp() =>
            _craftController.CollectOrOfferRoom(
                slot,
                ignoreFullInventory =>
                {
                    var handler = CreateResultHandler(slot, isSpeedUp: true);
                    if (slot.IsChainCraft)
                        _craftController.SpeedUpChainCraft(slot.CraftUid, handler, ignoreFullInventory);
                    else
                        _craftController.SpeedUpItem(slot.CraftUid, handler, ignoreFullInventory);
                    SelectedSlot = null;
                }
            );
    }

    void UseTimeStone(UseTimeStoneSignal signal)
    {
        var slot = signal.CraftSlot;
        if (slot == null)
            return;

        // The stone completes the craft, so there must be room for the result.
        if (signal.IsProgressOverflow)
            _craftController.CollectOrOfferRoom(slot, Use);
        else
            Use(ignoreFullInventory: false);

        void Use(bool ignoreFullInventory)
        {
            var handler = CreateResultHandler(slot, isSpeedUp: true);
            _craftController.UseTimeStoneItem(slot, signal.StoneItem, handler, ignoreFullInventory);
        }
    }

    void TryTakeIntermediateResult()
    {
        if (SelectedSlot is { } slot)
            _craftController.CollectOrOfferRoom(
                slot,
                ignoreFullInventory => _craftController.TakeIntermediateCraft(slot.CraftUid, ignoreFullInventory)
            );
    }

    /// <summary>
    /// Returns the callback that shows the result: merges may open a popup, everything else flies to the storage.
    /// </summary>
    CraftTaken CreateResultHandler(CraftSlot slot, bool isSpeedUp) =>
        IsNeedMergePopup(slot) ? CreatePopupHandler(slot, isSpeedUp) : CreateFlightHandler(slot, isSpeedUp);

    /// <summary>Shows the recipe of a running craft or, if the server allows it, a popup that speeds it up.</summary>
    void ShowRunningCraft()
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

    void OnTooltipSignal(UpdateCraftTooltipSignal signal)
    {
        bool isSlotTapped = signal.IsNeedShow; // If not, the tooltip only follows its slot.
        if (isSlotTapped && _craftController.IsRequestsInProcess(signal.Slot.CraftUid))
            return;

        var tooltip = _forceUpgradeTooltip.Transform;
        tooltip.Position = new(signal.Position, tooltip.Position.Z);
        if (isSlotTapped)
            ToggleCraftTooltip(signal.Slot);
    }

    void ToggleCraftTooltip(CraftSlot slot)
    {
        var shownSlot = _cacheDataController.GetData<CraftSlot>(UIConst.CRAFT_SELECTED_SLOT_FOR_TOOLTIP_CACHE_NAME);
        bool isOpenForSlot = _forceUpgradeTooltip.ActiveSelf && shownSlot == slot;
        HideCraftTooltip(); // So that it opens again for another slot, which resets what was selected in it.
        if (isOpenForSlot)
            return;

        _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_SLOT_FOR_TOOLTIP_CACHE_NAME, slot);
        _forceUpgradeTooltip.SetActive(true);
    }
}
