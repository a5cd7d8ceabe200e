namespace Korvo.Tutorial;

/// <summary>Guides the player to the fourth mission.</summary>
public sealed class BattleMissionTutorial_1_4 : BaseMissionTutorialUnit
{
    protected override string _missionId => "camp_1_4";
}
