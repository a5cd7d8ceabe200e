namespace Korvo.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.DTO.Quests;

/// <summary>All that players can be given to do.</summary>
public sealed class QuestTables
{
    /// <summary>The quests of the story, in the order in which they are told.</summary>
    public List<StoryQuestTemplate> Story = [];

    /// <summary>The pool from which each day is drawn.</summary>
    public List<DailyQuestTemplate> Daily = [];

    /// <summary>The chests of a day, the one with the fewest points first.</summary>
    public List<DailyChestTemplate> Chests = [];

    /// <summary>The chains of battles that citizens offer for a day.</summary>
    public List<ErrandTemplate> DailyMissions = [];

    /// <summary>The single battles that citizens offer.</summary>
    public List<ErrandTemplate> SmallQuests = [];

    /// <summary>What the player must have reached before there are daily quests.</summary>
    public List<ShortItemDto> DailyNeeds = [];

    /// <summary>What he must have reached before there are chains of battles.</summary>
    public List<ShortItemDto> DailyMissionNeeds = [];

    /// <summary>What he must have reached before there are single battles.</summary>
    public List<ShortItemDto> SmallQuestNeeds = [];

    /// <summary>How many daily quests there are a day.</summary>
    public int DailyCount;

    /// <summary>The seconds until the next small quest after a victory.</summary>
    public int SmallQuestRest;

    /// <summary>The seconds until the next small quest after a refusal.</summary>
    public int SmallQuestRestRefused;
}

public sealed class StoryQuestTemplate
{
    public string Id;

    /// <summary>The quests whose rewards the player must have taken before he is given this one.</summary>
    public List<string> After = [];
    public List<ShortItemDto> Needs = [];
    public List<ShortItemDto> Gives = [];
    public BaseQuestTarget Target;

    /// <summary>
    /// The line of the statistics that is counted, where no kind of target has a word for what is to be done.
    /// </summary>
    public string Counts;

    /// <summary>The client says when it is done. What the server can see must have happened by then.</summary>
    public bool IsDoneByClient;

    /// <summary>The address of the script that teaches a lesson, or shows in the town where the quest is done.</summary>
    public string VisualScript;

    /// <summary>What makes the quest a lesson; null for all others.</summary>
    public Lesson Lesson;
}

public sealed class DailyQuestTemplate
{
    public string Id;
    public List<ShortItemDto> Needs = [];
    public BaseQuestTarget Target;
    public int Points;
}

/// <summary>A chest for so many of a day's points.</summary>
public sealed class DailyChestTemplate
{
    public string Id;

    /// <summary>The chests that it holds, by the levels of the player from which on it does.</summary>
    public SortedDictionary<int, string> Chests = [];
    public int Points;
}

/// <summary>Something that a citizen wants to have fought for him.</summary>
public sealed class ErrandTemplate
{
    public string Id;
    public string Name;
    public string Description;

    /// <summary>Who asks for it.</summary>
    public string Citizen;

    /// <summary>It is offered once the player has reached this.</summary>
    public List<ShortItemDto> From = [];

    /// <summary>It is no longer offered once the player has reached this.</summary>
    public List<ShortItemDto> Until = [];

    public string Campaign;

    /// <summary>The battles, in the order in which they are fought.</summary>
    public List<MissionDTO> Battles = [];

    /// <summary>What may be won in them, as the client reads it.</summary>
    public string PossibleItems;
}
