namespace Korvo.UI.Windows;

using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The link by which the player invites his friends. The town reminds him of it, until he asks for a rest here.</summary>
public sealed class RefferalsPopupView : BaseWindow
{
    [Authored("again")] TimeoutToggleComponent _timeoutToggle;

    public void NeedClosePopup()
    {
        _timeoutToggle.TryStartTimeOut();
        Raise(IN_GAME_EVENTS_UPDATED); // The town's shortcuts stand beside its events, and are chosen anew with them.
        Raise(GO_TO_HOME_SCREEN);
    }
}
