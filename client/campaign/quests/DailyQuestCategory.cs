namespace Korvo.Game.Quests;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Protocol;
using Korvo.Tools;

/// <summary>The quests that are new each day, and the chests that their points open.</summary>
public sealed class DailyQuestCategory(string id, DynamicConfig dynamicConfig, DailyQuest.Factory questFactory)
    : QuestCategory(id, dynamicConfig)
{
    long _refreshDate;

    /// <summary>The quests, by the ids of their templates.</summary>
    public Dictionary<string, DailyQuest> Quests { get; } = [];

    /// <summary>
    /// Always empty, as the two counts below are always 0: screens read them, but no server fills them.
    /// </summary>
    [Unused]
    public Dictionary<string, DailyRewardQuest> RewardQuests { get; } = [];

    [Unused]
    public int DailyTasksCompleted { get; }

    [Unused]
    public long DailyTasksTotal { get; }

    public List<DailyQuest> DailyQuests { get; } = [];

    /// <summary>
    /// What the book shows: each quest where it was when the book was opened, also one that has been collected since. So
    /// whoever taps on meets no other quest, and finds the next one in its place.
    /// </summary>
    public List<DailyQuest> Places { get; private set; } = [];

    /// <summary>Null until the server has told of a day.</summary>
    public DailyQuestsDto DailyData { get; private set; }
    public override bool IsLocked => DailyData is not { DailyQuestButtonEnabled: true };
    public int SecondsLeft => Math.Max(0, TimeTools.SecondsTo(_refreshDate));

    /// <summary>Collected quests leave the list.</summary>
    [Unused]
    public bool IsAllQuestsComplete => DailyData?.Quests is { Count: 0 };

    /// <summary>Whether any quest is unfinished; only then is there anything to replace.</summary>
    public bool IsAnyUnfinished => DailyQuests.Exists(quest => !quest.IsCompleted);
    public bool IsAnyHalfDone => DailyQuests.Exists(quest => !quest.IsCompleted && quest.QuestCurrentCount > 0);

    public void Update(DailyQuestsDto record)
    {
        DailyData = record;
        _refreshDate = record.NextUpdateTime;
        foreach (var quest in record.Quests)
        {
            if (!ContainsQuest(quest.QuestId))
                AddQuest(quest);
            UpdateQuest(quest);
        }
        DeleteOldQuests();
        DailyQuests.Clear();
        DailyQuests.AddRange(Quests.Values.Order());
        if (DailyQuests.Count == 0 || !DailyQuests.TrueForAll(Places.Contains))
            DropCollected();
        foreach (var quest in Places.Except(DailyQuests))
            quest.Leave();
    }

    /// <summary>For a book that is opened anew.</summary>
    public void DropCollected() => Places = [.. DailyQuests];

    public bool ContainsQuest(string questId) => Quests.ContainsKey(questId);

    void AddQuest(PlayerDailyQuestView record) => Quests[record.QuestId] = questFactory.Create();

    void UpdateQuest(PlayerDailyQuestView record) => Quests[record.QuestId].Update(record);

    void DeleteOldQuests()
    {
        foreach (string id in Quests.Keys.Where(id => !DailyData.Quests.Exists(quest => quest.QuestId == id)).ToArray())
            RemoveQuest(id);
    }

    void RemoveQuest(string questId) => Quests.Remove(questId);

    public sealed class DailyQuestFactory : Factory<string, DailyQuestCategory>;
}
