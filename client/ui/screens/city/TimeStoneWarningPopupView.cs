namespace Korvo.UI;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;

/// <summary>Warns the player before he uses a time stone that saves more time than the craft still needs.</summary>
public sealed class TimeStoneWarningPopupView : BaseWindow
{
    CacheDataController _cacheDataController;
    bool _okButtonPressed;

    [Inject]
    void Construct(CacheDataController cacheDataController) => _cacheDataController = cacheDataController;

    public override void PrepareShow()
    {
        _okButtonPressed = false;
        base.PrepareShow();
    }

    public void OnOkButton() => _okButtonPressed = true;

    protected override void PrepareHide()
    {
        base.PrepareHide();
        if (!_okButtonPressed)
            return;

        _okButtonPressed = false;
        _gameMessenger.RaiseEvent(
            new UseTimeStoneSignal(
                _cacheDataController.GetData<CraftSlot>(UIConst.CRAFT_SELECTED_SLOT_FOR_TOOLTIP_CACHE_NAME),
                _cacheDataController.GetData<ItemCraftBooster>(UIConst.CRAFT_SELECTED_BOOSTER_CACHE_NAME),
                isProgressOverflow: true // The popup only opens for such stones.
            )
        );
    }
}
