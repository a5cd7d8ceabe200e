namespace Korvo.Tutorial;

/// <summary>Guides the player to the first mission.</summary>
public sealed class BattleMissionTutorial_1_1 : BaseMissionTutorialUnit
{
    protected override string _missionId => "camp_1_1";
}
