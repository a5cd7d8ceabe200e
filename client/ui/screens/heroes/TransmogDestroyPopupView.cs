namespace Korvo.Game.ProfileWindow;

using Korvo.Const;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Shows the price of a new appearance, the item that it uses up, and what the player loses.</summary>
public sealed class TransmogDestroyPopupView : ConfirmPopupView
{
    [Authored("again")]
    TimeoutToggleComponent _doNotAskAgain;

    protected override string ConfirmMessage => UIEvents.UIEventsName.TRANSMOG_DESTROY_POPUP_CONFIRM;

    void Confirm()
    {
        _doNotAskAgain.TryStartTimeOut();
        OnConfirmButtonClick();
    }
}
