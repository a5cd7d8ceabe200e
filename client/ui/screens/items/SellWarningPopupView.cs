namespace Korvo.UI;

using Korvo.Const;

/// <summary>Tells what is lost with a piece whose look was changed.</summary>
public sealed class SellWarningPopupView : ConfirmPopupView
{
    protected override string ConfirmMessage => UIEvents.UIEventsName.TRANSMOG_DESTROY_POPUP_CONFIRM;
}
