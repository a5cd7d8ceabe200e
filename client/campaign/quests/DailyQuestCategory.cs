namespace Korvo.Game.Quests;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Protocol;
using Korvo.Tools;

/// <summary>The quests of the day, and the chests that the player opens with the points from these quests.</summary>
public sealed class DailyQuestCategory(string id, DynamicConfig dynamicConfig, DailyQuest.Factory questFactory)
    : QuestCategory(id, dynamicConfig)
{
    long _refreshDate;

    /// <summary>The quests, by the ids of their templates.</summary>
    public Dictionary<string, DailyQuest> Quests { get; } = [];

    /// <summary>
    /// Always empty, because the server does not send these values. The two counts below are always 0.
    /// </summary>
    [Unused]
    public Dictionary<string, DailyRewardQuest> RewardQuests { get; } = [];

    [Unused]
    public int DailyTasksCompleted { get; }

    [Unused]
    public long DailyTasksTotal { get; }

    public List<DailyQuest> DailyQuests { get; } = [];

    /// <summary>
    /// The quests on the screen, in fixed places. Collected quests keep their places until the screen is opened again.
    /// </summary>
    public List<DailyQuest> Places { get; private set; } = [];

    /// <summary>The last data from the server, without the collected quests; null before the first update.</summary>
    public DailyQuestsDto DailyData { get; private set; }
    public override bool IsLocked => DailyData is not { DailyQuestButtonEnabled: true };
    public int SecondsLeft => Math.Max(0, TimeTools.GetSecondsUntil(_refreshDate));

    /// <summary>Whether all quests are collected. <see cref="DailyData"/> then contains no quests.</summary>
    [Unused]
    public bool IsAllQuestsComplete => DailyData?.Quests is { Count: 0 };

    /// <summary>Whether there are quests that are not completed. Only these can be replaced by new ones.</summary>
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

        // QuestData has removed the collected quests from the record, but they keep their places on the screen until
        // all are collected, or until new quests need the places.
        bool areAllCollected = DailyQuests.Count == 0;
        bool hasNewQuests = !DailyQuests.TrueForAll(Places.Contains);
        if (areAllCollected || hasNewQuests)
            RemoveCollectedQuests();

        foreach (var collected in Places.Except(DailyQuests))
            collected.MarkRemoved();
    }

    /// <summary>Removes collected quests from <see cref="Places"/> when the screen opens.</summary>
    public void RemoveCollectedQuests() => Places = [.. DailyQuests];

    public bool ContainsQuest(string questId) => Quests.ContainsKey(questId);

    void AddQuest(PlayerDailyQuestView record) => Quests[record.QuestId] = questFactory.Create();

    void UpdateQuest(PlayerDailyQuestView record) => Quests[record.QuestId].Update(record);

    void DeleteOldQuests()
    {
        var oldIds = Quests.Keys.Where(id => !DailyData.Quests.Exists(quest => quest.QuestId == id)).ToArray();
        foreach (string id in oldIds)
            RemoveQuest(id);
    }

    void RemoveQuest(string questId) => Quests.Remove(questId);

    public sealed class DailyQuestFactory : Factory<string, DailyQuestCategory>;
}
