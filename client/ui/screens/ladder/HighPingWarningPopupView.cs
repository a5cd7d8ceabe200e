namespace Korvo.UI.Window;

using Korvo.Engine;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Warns the player about a slow connection before a battle against another player.</summary>
public sealed class HighPingWarningPopupView : BaseWindow
{
    public const string OpenMessage = "ShowPingWarningPopupNode";

    public void TryStartMatchmaking()
    {
        Raise(TRY_START_RATING_BATTLE);
        GameEventMessage.SendBack(Object);
    }
}
