namespace Korvo.Game.ProfileWindow;

using Korvo.Const;
using Korvo.UI;

/// <summary>Asks whether an item shall look as it was made again.</summary>
public sealed class CustomizationResetPopupView : ConfirmPopupView
{
    protected override string ConfirmMessage => UIEvents.UIEventsName.RESET_TO_STANDARD_CONFIRM;
}
