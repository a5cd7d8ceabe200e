namespace Korvo.Game.DTO;

/// <summary>Asks the client to report something to the analytics that only the server knows.</summary>
public sealed class ServerAnalyticsDto
{
    public AnalyticType Command;
    public string ContextId;
    public List<ShortItemDto> Entities = [];
    public string Context;
}

public enum AnalyticType
{
    spend = 0,
    acquire = 1,
    daily_quests = 2,
}
