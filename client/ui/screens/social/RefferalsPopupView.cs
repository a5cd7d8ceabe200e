namespace Korvo.UI.Windows;

using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The link by which the player invites his friends.</summary>
public sealed class RefferalsPopupView : BaseWindow
{
    public void NeedClosePopup() => Raise(GO_TO_HOME_SCREEN);
}
