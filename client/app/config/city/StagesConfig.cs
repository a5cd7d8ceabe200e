namespace Korvo.Settings.Content;

/// <summary>
/// The stages of the game that need further content; each begins with a mission won or a building built.
/// </summary>
public sealed class StagesConfig
{
    public List<Stage> Stages = [];

    public Stage GetNextStage(string completedMission, string builtBuilding) =>
        Stages.Find(x => x.ConditionMet(completedMission, builtBuilding));
}

/// <summary>One stage; any of its conditions begins it.</summary>
public sealed class Stage : ConfigEntry
{
    public int Id;
    public List<Condition> Conditions = [];

    public bool ConditionMet(string completedMission, string builtBuilding) =>
        Conditions.Exists(x => x.IsMet(completedMission, builtBuilding));
}

/// <summary>A mission or a kind of building.</summary>
public sealed class Condition : ConfigEntry
{
    public ConditionType Type;
    public string Value;

    public bool IsMet(string completedMission, string builtBuilding) =>
        Type switch
        {
            ConditionType.Mission => completedMission == Value,
            ConditionType.Building => builtBuilding == Value,
            _ => false,
        };

    public enum ConditionType
    {
        Mission,
        Building,
    }
}
