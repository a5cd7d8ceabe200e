namespace Korvo.Game.InGameEvents;

/// <summary>Something special that goes on in the game for a while.</summary>
public class InGameEventDto : IComparable<InGameEventDto>
{
    public string EventId;
    public string VisualId;
    public string MapRegionId;
    public long StartDate;
    public long FinishDate;
    public int SortOrder;

    /// <summary>The higher number comes first.</summary>
    public int CompareTo(InGameEventDto other) => other.SortOrder.CompareTo(SortOrder);
}

public sealed class LegacyBattlePassSpecialEvent : InGameEventDto;

public sealed class LegacyBattlePassDTO
{
    public List<LegacyBattlePassSpecialEvent> LegacyBattlePass = [];
}
