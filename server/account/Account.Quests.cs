namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>
    /// The story's quests that the player has been given, those behind him included: their completion may be sent
    /// again.
    /// </summary>
    public List<GivenQuest> StoryQuests => Get<List<GivenQuest>>();

    public QuestDay QuestDay => Get<QuestDay>();
    public DailyMission DailyMission => Get<DailyMission>();
    public SmallQuest SmallQuest => Get<SmallQuest>();

    /// <summary>
    /// The citizens who wait to ask the player for a battle. He has to be able to meet them in the streets.
    /// </summary>
    public IEnumerable<string> QuestGivers =>
        from errand in Server.Content.Rules.Quests.DailyMissions.Concat(Server.Content.Rules.Quests.SmallQuests)
        where errand.Id == DailyMission.Errand || errand.Id == SmallQuest.Errand
        select errand.Citizen;
}

/// <summary>A quest of the story, as far as the player has come with it.</summary>
public sealed class GivenQuest
{
    /// <summary>A quest of the day has none.</summary>
    public string? Id;
    public required string QuestId;
    public QuestStatus Status = QuestStatus.Started;
    public long Count;
}

/// <summary>One day's quests and what they have brought.</summary>
public sealed class QuestDay
{
    /// <summary>When the day ends; 0 before the first one.</summary>
    public long Ends;
    public int Points;
    public List<GivenQuest> Quests = [];
    public List<string> OpenedChests = [];
}

/// <summary>A citizen's chain of battles.</summary>
public sealed class DailyMission
{
    /// <summary>What the citizen asks for; null while nobody asks.</summary>
    public string? Errand;
    public string? Id;
    public long Ends;
    public bool IsAccepted;
    public bool IsRerolled;
    public List<AccountMission> Battles = [];
}

/// <summary>A citizen's single battle.</summary>
public sealed class SmallQuest
{
    /// <summary>What the citizen asks for; null while nobody asks.</summary>
    public string? Errand;
    public string? Id;
    public string? Last;
}
