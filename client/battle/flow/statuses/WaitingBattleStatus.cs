namespace Korvo.Battle;

using Korvo.Battle.Model;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>The phase in which heroes are placed. A dialogue for this round is shown first.</summary>
public sealed class WaitingBattleStatus(
    RemoteBattleModel battleModel,
    BattleInviteCallbackModel invite,
    UIMessenger uiMessenger,
    RoundController roundController,
    DialogController dialogController,
    IMission mission = null
) : BaseBattleStatus(battleModel)
{
    static readonly DialogTrigger[] TriggersByRound =
    [
        DialogTrigger.on_location_enter,
        DialogTrigger.on_2d_round_start,
        DialogTrigger.on_3d_round_start,
    ];

    protected override void Show()
    {
        int round = roundController.CurrentRoundId;
        if (round < 0 || round >= TriggersByRound.Length)
        {
            VantorLog.LogError(LogCategory.BATTLE, "Unknown round id for dialog");
            return;
        }

        // If there is a dialogue, it raises the message itself when it closes.
        bool isDialogPlaying = dialogController.PlayDialogIfHas(mission, TriggersByRound[round], BATTLE_PREPARE);
        if (isDialogPlaying)
            return;

        VantorLog.Log(LogCategory.UI, "Trigger BATTLE_PREPARE");
        uiMessenger.Raise(BATTLE_PREPARE);
        if (invite.IsPvP)
            uiMessenger.Raise(BATTLE_PREPARE_PVP);
    }
}
