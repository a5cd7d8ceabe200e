namespace Korvo.Battle;

using Korvo.Battle.Model;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The server waits for the heroes to be placed. If the mission has something to tell before this round, that comes first.</summary>
public sealed class WaitingBattleStatus(
    RemoteBattleModel battleModel, BattleInviteCallbackModel invite, UIMessenger uiMessenger, RoundController roundController) : BaseBattleStatus(battleModel)
{
    protected override void Show()
    {
        if (roundController.CurrentRoundId is < 0 or > 2)
        {
            VantorLog.LogError(LogCategory.BATTLE, "Unknown round id for dialog");
            return;
        }
        VantorLog.Log(LogCategory.UI, "Trigger BATTLE_PREPARE");
        uiMessenger.RaiseEvent(new UIMessage(BATTLE_PREPARE));
        if (invite.IsPvP) uiMessenger.RaiseEvent(new UIMessage(BATTLE_PREPARE_PVP));
    }
}
