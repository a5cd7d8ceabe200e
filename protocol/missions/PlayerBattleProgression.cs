namespace Korvo.Remote;

/// <summary>The expeditions and difficulties that the player has unlocked.</summary>
public sealed class PlayerBattleProgression
{
    public List<GrindMissionProgression> GrindMissionProgressions;
}

public sealed class GrindMissionProgression
{
    public string TemplateId;
    public bool IsUnlocked;

    /// <summary>One entry for each difficulty.</summary>
    public List<GrindMissionInfo> LevelsMissionId;
}

public sealed class GrindMissionInfo
{
    public string MissionId;
    public bool IsUnlocked;
    public bool AutoBattle;
    public int Difficulty;
}
