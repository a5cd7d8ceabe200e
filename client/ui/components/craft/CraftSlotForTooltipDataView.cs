namespace Korvo.UI;

using System.Numerics;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Craft;

/// <summary>
/// Component of a craft slot that opens the speed-up tooltip. When the slots are reordered, an open tooltip moves with
/// its slot.
/// </summary>
public sealed class CraftSlotForTooltipDataView : AbstractDataView
{
    [Authored("points")]
    Transform _tooltipPosition;
    CraftSlot _craftSlot;
    GameMessenger _gameMessenger;
    CacheDataController _cacheController;

    [Inject]
    void Construct(GameMessenger gameMessenger, CacheDataController cache)
    {
        _gameMessenger = gameMessenger;
        _cacheController = cache;
    }

    protected override void SetOutput(object obj)
    {
        if (obj is not CraftSlot slot)
            return;

        _craftSlot = slot;
        object slotOfTooltip = _cacheController.GetData(UIConst.CRAFT_SELECTED_SLOT_FOR_TOOLTIP_CACHE_NAME);
        if (slotOfTooltip == slot)
            RaiseTooltipSignal(isNeedShow: false); // Only moves the tooltip.
    }

    public void ShowTooltip()
    {
        if (_craftSlot != null)
            RaiseTooltipSignal(isNeedShow: true);
    }

    void RaiseTooltipSignal(bool isNeedShow) =>
        _gameMessenger.RaiseEvent(
            new UpdateCraftTooltipSignal(_tooltipPosition.Position.AsVector2(), _craftSlot, isNeedShow)
        );
}
