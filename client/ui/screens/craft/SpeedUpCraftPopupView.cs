namespace Korvo.UI;

using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>A running craft in large, to be hurried or, once it has ended, taken.</summary>
public sealed class SpeedUpCraftPopupView : BaseWindow
{
    bool _isNeedGetItem;

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        _isNeedGetItem = false;
        // The price falls without a word from anybody.
        WhileShown(Clock.Every(1, Get<ContextDataViewModel>().ExecuteUpdate, this, unscaled: true));
    }

    protected override void PrepareHide()
    {
        base.PrepareHide();
        if (_isNeedGetItem)
            Raise(CRAFT_SLOT_CLICK_TAKE_RESULT);
        _isNeedGetItem = false;
    }

    /// <summary>
    /// Closes the popup before it hurries the craft, or Back would close the question about rubies instead.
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
