namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>The story quests so far. Collected ones stay, because some clients collect a quest twice.</summary>
    public List<PlayerQuest> StoryQuests => Get<List<PlayerQuest>>();

    /// <summary>What the player has done for story quests before he gets them, by the ids of the quests.</summary>
    public Dictionary<string, long> EarlyQuestProgress => Get<Dictionary<string, long>>();

    public DailyQuestState QuestDay => Get<DailyQuestState>();
    public DailyMission DailyMission => Get<DailyMission>();
    public SmallQuest SmallQuest => Get<SmallQuest>();

    /// <summary>The citizens who offer a battle. They must be in the streets, so that the player meets them.</summary>
    public IEnumerable<string> QuestGivers =>
        from errand in Server.Content.Tables.Quests.DailyMissions.Concat(Server.Content.Tables.Quests.SmallQuests)
        where errand.Id == DailyMission.Errand || errand.Id == SmallQuest.Errand
        select errand.Citizen;
}

/// <summary>The player's progress in a story quest or a daily quest.</summary>
public sealed class PlayerQuest
{
    /// <summary>Null for a daily quest.</summary>
    public string? Id;
    public required string QuestId;
    public QuestStatus Status = QuestStatus.Started;
    public long Count;
}

/// <summary>The daily quests of one day, with the player's points and the chests that he has opened.</summary>
public sealed class DailyQuestState
{
    /// <summary>When the day ends, in Unix time; 0 before the first day.</summary>
    public long Ends;
    public int Points;
    public List<PlayerQuest> Quests = [];
    public List<string> OpenedChests = [];
}

/// <summary>The chain of battles that a citizen offers each day.</summary>
public sealed class DailyMission
{
    /// <summary>The id of the errand in the tables; null if no citizen offers a battle now.</summary>
    public string? Errand;
    public string? Id;
    public long Ends;
    public bool IsAccepted;
    public bool IsRerolled;
    public List<AccountMission> Battles = [];
}

/// <summary>A single battle that a citizen offers.</summary>
public sealed class SmallQuest
{
    /// <summary>The id of the errand in the tables; null if no citizen offers a battle now.</summary>
    public string? Errand;
    public string? Id;
    public string? Last;
}
