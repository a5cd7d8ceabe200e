namespace Korvo.UI;

using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Covers the screen during a purchase. The code that opens the popup starts the purchase when it is visible.
/// </summary>
public sealed class WaitToPurchasePopupView : BaseWindow
{
    /// <summary>Seconds after which the popup closes in any case, because it has no button for that.</summary>
    const float Timeout = 30;

    public override void PrepareShow()
    {
        base.PrepareShow();
        Subscribe(HIDE_WAIT_TO_PURCHASE_POPUP_NODE, Close);
    }

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        DisposeWhenHidden(Clock.After(Timeout, Close, this, unscaled: true));
        Raise(WAIT_TO_PURCHASE_POPUP_SHOWED);
    }

    void Close()
    {
        if (_viewState != ViewState.Hiding)
            GameEventMessage.SendBack(Object);
    }
}
