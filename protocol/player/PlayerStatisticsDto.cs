namespace Korvo.Game.DTO;

/// <summary>The reply with the statistics in the player's profile.</summary>
public sealed class PlayerStatisticsDto : RemoteModel
{
    public List<StatisticDto> Stats;
}

public sealed class StatisticDto
{
    public string Id;
    public ulong Value;
}
