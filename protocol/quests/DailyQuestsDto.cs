namespace Korvo.Game.DTO;

/// <summary>Today's quests, and the chests that the player opens with their points.</summary>
public sealed class DailyQuestsDto
{
    public long NextUpdateTime;
    public int Points;
    public List<PlayerDailyQuestView> Quests;
    public List<PlayerDailyQuestChestView> Chests;
    public bool DailyQuestButtonEnabled;
}

public sealed class PlayerDailyQuestView
{
    public string QuestId;
    public string Name;
    public int TargetCurrentCount;
    public BaseQuestTarget Target;
    public QuestStatus Status;

    /// <summary>The points for completing the quest.</summary>
    public long Reward;
}

public sealed class PlayerDailyQuestChestView
{
    public string Uid;
    public string ChestId;
    public int RequiredPoints;
    public DailyChestStatus Status;
    public List<ChanceShortItemDto> PossibleItems;
}

public enum DailyChestStatus
{
    Locked = 0,
    Available = 1,
    Collected = 2,
}
