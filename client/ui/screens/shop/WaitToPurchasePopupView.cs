namespace Korvo.UI;

using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>
/// Covers the screen while a purchase is on its way. Whoever has opened it begins the purchase when it is seen.
/// </summary>
public sealed class WaitToPurchasePopupView : BaseWindow
{
    /// <summary>
    /// Seconds after which the player is let go, whatever has become of the purchase: there is nothing here that he
    /// could press.
    /// </summary>
    const float Patience = 30;

    public override void PrepareShow()
    {
        base.PrepareShow();
        Listen(HIDE_WAIT_TO_PURCHASE_POPUP_NODE, Close);
    }

    protected override void ShowAnimationComplete()
    {
        base.ShowAnimationComplete();
        WhileShown(Clock.After(Patience, Close, this, unscaled: true));
        Raise(WAIT_TO_PURCHASE_POPUP_SHOWED);
    }

    void Close()
    {
        if (_viewState != ViewState.Hiding)
            GameEventMessage.SendBack(Object);
    }
}
