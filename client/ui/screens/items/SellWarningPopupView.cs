namespace Korvo.UI;

using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Tells what is lost with a piece whose look was changed. A yes is passed on when the popup has gone, so that the one below can close too.</summary>
public sealed class SellWarningPopupView : BaseWindow
{
    bool _isConfirmed;

    public void Confirm()
    {
        _isConfirmed = true;
        GameEventMessage.SendBack(Object);
    }

    protected override void HideAnimationComplete()
    {
        base.HideAnimationComplete();
        if (_isConfirmed) Clock.Next(() => _uiMessenger.RaiseEvent(new UIMessage(TRANSMOG_DESTROY_POPUP_CONFIRM)));
        _isConfirmed = false;
    }
}
