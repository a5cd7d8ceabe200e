namespace Korvo.UI;

using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shows a running craft. The player can speed it up, or collect the result when it is finished.</summary>
public sealed class SpeedUpCraftPopupView : BaseWindow
{
    bool _isNeedGetItem;

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _isNeedGetItem = false;
        // Updates the price every second: it falls with the remaining time, without an event.
        DisposeWhenHidden(Clock.Every(1, GetComponent<ContextDataViewModel>().ExecuteUpdate, this, unscaled: true));
    }

    protected override void PrepareHide()
    {
        base.PrepareHide();
        if (_isNeedGetItem)
            Raise(CRAFT_SLOT_CLICK_TAKE_RESULT);
        _isNeedGetItem = false;
    }

    /// <summary>
    /// Speeds up the craft. This popup closes first, otherwise the back message would close the question about rubies.
    /// </summary>
    public void SpeedUpItem()
    {
        GameEventMessage.SendBack(Object);
        Raise(TRY_SPEED_UP_CRAFT_ITEM);
    }

    public void TryGetCraftItem()
    {
        _isNeedGetItem = true;
        GameEventMessage.SendBack(Object);
    }
}
