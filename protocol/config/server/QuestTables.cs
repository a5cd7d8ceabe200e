namespace Korvo.Protocol;

using Korvo.Game.DTO;
using Korvo.Game.DTO.Quests;

/// <summary>All quests, and the chests and requirements of the daily quests.</summary>
public sealed class QuestTables
{
    /// <summary>The quests of the story in their order.</summary>
    public List<StoryQuestTemplate> Story = [];

    /// <summary>The quests from which those of each day are drawn.</summary>
    public List<DailyQuestTemplate> Daily = [];

    /// <summary>The chests of a day, starting with the one for the fewest points.</summary>
    public List<DailyChestTemplate> Chests = [];

    /// <summary>The chains of battles that citizens offer for one day.</summary>
    public List<ErrandTemplate> DailyMissions = [];

    /// <summary>The single battles that citizens offer.</summary>
    public List<ErrandTemplate> SmallQuests = [];

    /// <summary>The requirements for daily quests.</summary>
    public List<ShortItemDto> DailyNeeds = [];

    /// <summary>The requirements for chains of battles.</summary>
    public List<ShortItemDto> DailyMissionNeeds = [];

    /// <summary>The requirements for single battles.</summary>
    public List<ShortItemDto> SmallQuestNeeds = [];

    /// <summary>The number of daily quests.</summary>
    public int DailyCount;

    /// <summary>The seconds from a victory to the next small quest.</summary>
    public int SmallQuestRest;

    /// <summary>The seconds from a refusal to the next small quest.</summary>
    public int SmallQuestRestRefused;
}

public sealed class StoryQuestTemplate
{
    public string Id;

    /// <summary>The quests whose rewards the player must have collected before.</summary>
    public List<string> After = [];
    public List<ShortItemDto> Needs = [];
    public List<ShortItemDto> Gives = [];
    public BaseQuestTarget Target;

    /// <summary>
    /// The id of the statistic that measures the progress; null if this depends on the type of the
    /// <see cref="Target"/>.
    /// </summary>
    public string Counts;

    /// <summary>If true, the client reports when the quest is done. The server also checks what it can.</summary>
    public bool IsDoneByClient;

    /// <summary>The address of the script that teaches the lesson, or shows where the quest is done.</summary>
    public string VisualScript;

    /// <summary>Only for the lessons of the tutorial, otherwise null.</summary>
    public Lesson Lesson;
}

public sealed class DailyQuestTemplate
{
    public string Id;
    public List<ShortItemDto> Needs = [];
    public BaseQuestTarget Target;
    public int Points;
}

/// <summary>A chest for reaching a number of daily points.</summary>
public sealed class DailyChestTemplate
{
    public string Id;

    /// <summary>The ids of the possible chests, by the lowest level of the player at which he gets them.</summary>
    public SortedDictionary<int, string> Chests = [];
    public int Points;
}

/// <summary>A battle or a chain of battles that a citizen offers.</summary>
public sealed class ErrandTemplate
{
    public string Id;
    public string Name;
    public string Description;

    /// <summary>The id of the citizen.</summary>
    public string Citizen;

    /// <summary>The requirements that the player must meet to get the offer.</summary>
    public List<ShortItemDto> From = [];

    /// <summary>The offer ends when the player meets these requirements.</summary>
    public List<ShortItemDto> Until = [];

    public string Campaign;

    /// <summary>The battles, in the order in which they are fought.</summary>
    public List<MissionDTO> Battles = [];

    /// <summary>The possible rewards, as a text for <see cref="ChestLoot"/>.</summary>
    public string PossibleItems;
}
