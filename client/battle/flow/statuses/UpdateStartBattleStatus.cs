namespace Korvo.Battle;

using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Presentation;
using Korvo.UI;

/// <summary>The fight begins: its screen comes, and the camera goes closer.</summary>
public sealed class UpdateStartBattleStatus(
    RemoteBattleModel battleModel,
    UIMessenger uiMessenger,
    CameraDirector cameraDirector,
    RoundController roundController
) : BaseBattleStatus(battleModel)
{
    protected override void Show()
    {
        uiMessenger.Raise(UIEvents.UIEventsName.BATTLE_START);
        cameraDirector.MoveToPosition(roundController.CurrentRoundData.PointBattle, isCanInterrupt: true);
    }
}
