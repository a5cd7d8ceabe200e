namespace Korvo.Game.DTO;

/// <summary>The state of the player's missions.</summary>
public sealed class PlayerMissionDto
{
    public List<AccountMission> PlayerMissions;
}

public sealed class AccountMission
{
    public string Tid;
    public string Type;
    public MissionState Status;
    public bool AutoBattle;

    /// <summary>When a closed mission opens, in Unix seconds; 0 if no time is set.</summary>
    public long OpenTime;
}

/// <summary>Only the id and the state of a mission.</summary>
public sealed class PlayerMissionDTO
{
    public string Tid;
    public int Status;
}
