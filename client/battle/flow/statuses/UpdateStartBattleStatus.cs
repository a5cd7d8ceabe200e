namespace Korvo.Battle;

using Korvo.Battle.Model;
using Korvo.Const;
using Korvo.Presentation;
using Korvo.UI;

/// <summary>The start of a fight: opens its screen and moves the camera closer.</summary>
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
