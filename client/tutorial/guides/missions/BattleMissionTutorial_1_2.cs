namespace Korvo.Tutorial;

/// <summary>Leads into the second mission.</summary>
public sealed class BattleMissionTutorial_1_2 : BaseMissionTutorialUnit
{
    protected override string _missionId => "camp_1_2";
}
