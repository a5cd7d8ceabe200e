namespace Korvo.Game.DTO;

/// <summary>How far the player has come in the missions.</summary>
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
    public long OpenTime;
}

/// <summary>The short form of <see cref="AccountMission"/>.</summary>
public sealed class PlayerMissionDTO
{
    public string Tid;
    public int Status;
}
