namespace Korvo.Tutorial;

/// <summary>Guides the player to the third mission.</summary>
public sealed class BattleMissionTutorial_1_3 : BaseMissionTutorialUnit
{
    protected override string _missionId => "camp_1_3";
}
