namespace Korvo.UI.Windows;

using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shows the link with which the player invites friends.</summary>
public sealed class RefferalsPopupView : BaseWindow
{
    public void NeedClosePopup() => Raise(GO_TO_HOME_SCREEN);
}
