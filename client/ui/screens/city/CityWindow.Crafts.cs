namespace Korvo.UI.Window;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.Player;
using static Korvo.Const.UIEvents.UIEventsName;

// What the player does with the craft slots. The selected slot stays in the cache through every question, until the
// request has gone.
public sealed partial class CityWindow
{
    [Authored("tooltip")]
    SceneObject _forceUpgradeTooltip;

    /// <summary>Lies under all that answers to a tap, so that whatever is hit beside the tooltip does what it should.</summary>
    [Authored("besideTooltip")]
    SceneObject _besideTooltip;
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

    public void HideCraftTooltip()
    {
        _forceUpgradeTooltip.SetActive(false);
        Raise(SPEED_UP_TOOLTIP_HIDDED);
    }

    void ListenToCrafts()
    {
        Listen(CRAFT_SLOT_CLICK_TAKE_RESULT, () => PickUpCraftItem(ignoreFullInventory: false));
        Listen(
            TRY_SPEED_UP_CRAFT_ITEM,
            () => TrySpeedUpCraftItem(ignoreFullInventory: false, ignoreUseRubyPopup: false)
        );
        Listen(TryShowSpeedUpMergePopup, ShowRunningMerge);
        Listen(PROCESS_SPEED_UP_CRAFT_ITEM, ProcessSpeedUpCraftItem);
        Listen(CRAFT_SLOT_TAKE_INTERMEDIATE_RESULT, () => TryTakeIntermediateResult(ignoreFullInventory: false));
        Listen<UpdateCraftTooltipSignal>(UpdateCraftTooltip);
        Listen<UseTimeStoneSignal>(signal => UseTimeStone(signal, ignoreFullInventory: false));
    }

    void PickUpCraftItem(bool ignoreFullInventory)
    {
        if (SelectedSlot is { } slot)
        {
            if (
                !ignoreFullInventory
                && _craftController.AsksForRoom(slot, () => PickUpCraftItem(ignoreFullInventory: true))
            )
                return;
            _craftController.TakeItem(
                slot.CraftUid,
                isAutoTake: false,
                HandlerFor(slot, isSpeedUp: false),
                ignoreFullInventory
            );
        }
        SelectedSlot = null;
    }

    void TrySpeedUpCraftItem(bool ignoreFullInventory, bool ignoreUseRubyPopup)
    {
        if (SelectedSlot is { } slot)
        {
            long rubies = slot.craftItem.SpeedUpCostInRubies?.ItemCount ?? 0;
            if (rubies != 0 && !ignoreFullInventory && !ignoreUseRubyPopup)
            {
                _timeoutedPopupsHandler.TryShowUseRubies(
                    rubies,
                    () => TrySpeedUpCraftItem(ignoreFullInventory: false, ignoreUseRubyPopup: true),
                    null
                );
                return;
            }
            if (
                !ignoreFullInventory
                && _craftController.AsksForRoom(
                    slot,
                    () => TrySpeedUpCraftItem(ignoreFullInventory: true, ignoreUseRubyPopup)
                )
            )
                return;
            var handler = HandlerFor(slot, isSpeedUp: true);
            if (slot.IsChainCraft)
                _craftController.SpeedUpChainCraft(slot.CraftUid, handler, ignoreFullInventory);
            else
                _craftController.SpeedUpItem(slot.CraftUid, handler, ignoreFullInventory);
        }
        SelectedSlot = null;
    }

    void UseTimeStone(UseTimeStoneSignal signal, bool ignoreFullInventory)
    {
        if (signal.CraftSlot is not { } slot)
            return;
        if (
            !ignoreFullInventory
            && signal.IsProgressOverflow
            && _craftController.AsksForRoom(slot, () => UseTimeStone(signal, ignoreFullInventory: true))
        )
            return;
        _craftController.UseTimeStoneItem(
            slot,
            signal.StoneItem,
            HandlerFor(slot, isSpeedUp: true),
            ignoreFullInventory
        );
    }

    void TryTakeIntermediateResult(bool ignoreFullInventory)
    {
        if (SelectedSlot is not { } slot)
            return;
        if (
            !ignoreFullInventory
            && _craftController.AsksForRoom(slot, () => TryTakeIntermediateResult(ignoreFullInventory: true))
        )
            return;
        _craftController.TakeIntermediateCraft(slot.CraftUid, ignoreFullInventory);
    }

    /// <summary>What shows the player the result of this slot.</summary>
    CraftTaken HandlerFor(CraftSlot slot, bool isSpeedUp) =>
        IsNeedMergePopup(slot) ? RevealOf(slot, isSpeedUp) : FlightFrom(slot, isSpeedUp);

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
        if (isOpen)
            HideCraftTooltip(); // What was chosen there was meant for that slot.
        if (isOpen && shown == signal.Slot)
            return;
        _cacheDataController.AddCacheData(UIConst.CRAFT_SELECTED_SLOT_FOR_TOOLTIP_CACHE_NAME, signal.Slot);
        _forceUpgradeTooltip.SetActive(true);
        Raise(SPEED_UP_TOOLTIP_SHOWED);
    }
}
