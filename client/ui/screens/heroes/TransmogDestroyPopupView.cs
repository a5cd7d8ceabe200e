namespace Korvo.Game.ProfileWindow;

using Korvo.Const;
using Korvo.Engine;
using Korvo.UI;

/// <summary>Tells what a new look costs, what it uses up and what is lost with it.</summary>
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
