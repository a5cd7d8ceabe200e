namespace Korvo.Tutorial;

/// <summary>Guides the player to the second mission.</summary>
public sealed class BattleMissionTutorial_1_2 : BaseMissionTutorialUnit
{
    protected override string _missionId => "camp_1_2";
}
