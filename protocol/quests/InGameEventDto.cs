namespace Korvo.Game.InGameEvents;

/// <summary>An event that runs in the game for a limited time.</summary>
public class InGameEventDto : IComparable<InGameEventDto>
{
    public string EventId;
    public string VisualId;
    public string MapRegionId;
    public long StartDate;
    public long FinishDate;
    public int SortOrder;

    /// <summary>Sorts events with a higher <see cref="SortOrder"/> first.</summary>
    public int CompareTo(InGameEventDto other) => other.SortOrder.CompareTo(SortOrder);
}

public sealed class LegacyBattlePassSpecialEvent : InGameEventDto;

public sealed class LegacyBattlePassDTO
{
    public List<LegacyBattlePassSpecialEvent> LegacyBattlePass = [];
}
