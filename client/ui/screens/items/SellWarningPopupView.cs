namespace Korvo.UI;

using Korvo.Const;

/// <summary>Shows what the player loses with the item that he wants to sell, such as a rune or a dye.</summary>
public sealed class SellWarningPopupView : ConfirmPopupView
{
    protected override string ConfirmMessage => UIEvents.UIEventsName.TRANSMOG_DESTROY_POPUP_CONFIRM;
}
