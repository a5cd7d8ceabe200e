namespace Korvo.Settings.Content;

/// <summary>The stages of the game. Each needs more content, and starts after a certain mission or building.</summary>
public sealed class StagesConfig
{
    public List<Stage> Stages = [];

    public Stage GetNextStage(string completedMission, string builtBuilding) =>
        Stages.Find(x => x.ConditionMet(completedMission, builtBuilding));
}

/// <summary>A stage. It starts when one of its conditions is fulfilled.</summary>
public sealed class Stage : ConfigEntry
{
    public int Id;
    public List<Condition> Conditions = [];

    public bool ConditionMet(string completedMission, string builtBuilding) =>
        Conditions.Exists(x => x.IsMet(completedMission, builtBuilding));
}

/// <summary>A mission that the player must complete, or a building that the player must build.</summary>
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
