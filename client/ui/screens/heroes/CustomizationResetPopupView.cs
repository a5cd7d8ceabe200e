namespace Korvo.Game.ProfileWindow;

using Korvo.Const;
using Korvo.UI;

/// <summary>Asks for confirmation before an item gets its original appearance back.</summary>
public sealed class CustomizationResetPopupView : ConfirmPopupView
{
    protected override string ConfirmMessage => UIEvents.UIEventsName.RESET_TO_STANDARD_CONFIRM;
}
