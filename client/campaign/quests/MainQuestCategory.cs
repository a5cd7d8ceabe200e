namespace Korvo.Game.Quests;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Protocol;

/// <summary>The quests of the story. Quests of other categories in the server's list are ignored.</summary>
public sealed class MainQuestCategory(string id, DynamicConfig dynamicConfig, QuestFactory questFactory)
    : QuestCategory(id, dynamicConfig)
{
    bool _isNeedRefillSortedList;
    bool _isTabEnabled;

    /// <summary>The quests, by <see cref="BaseQuest.Id"/>.</summary>
    public Dictionary<string, BaseQuest> Quests { get; } = [];

    /// <summary>The quests on the screen, in the same order.</summary>
    public List<BaseQuest> SortedQuests { get; } = [];
    public override bool IsLocked => !_isTabEnabled;

    public void Update(List<PlayerQuestDto> records, bool tabEnabled, bool showServiceQuests)
    {
        _isTabEnabled = tabEnabled;
        _isNeedRefillSortedList = false; // Adding or removing a quest below sets it to true.
        var known = new HashSet<string>();
        foreach (var record in records.Where(record => record.CategoryType == Config?.ID))
        {
            known.Add(record.Id);
            if (!ContainsQuest(record.Id))
                AddQuest(record);
            UpdateQuest(record);
        }

        DeleteOldQuests(known);
        PrepareQuestListToShow(showServiceQuests, force: false);
    }

    public bool ContainsQuest(string uid) => Quests.ContainsKey(uid);

    /// <param name="force">If true, fills the list again, even if no quest was added or removed.</param>
    public void PrepareQuestListToShow(bool showServiceQuests, bool force)
    {
        if (_isNeedRefillSortedList || force)
        {
            SortedQuests.Clear();
            SortedQuests.AddRange(Quests.Values.Where(quest => showServiceQuests || !quest.IsServiceQuest));
        }
        SortedQuests.Sort();
    }

    void AddQuest(PlayerQuestDto record)
    {
        Quests[record.Id] = questFactory.CreateQuest(record.QuestType);
        _isNeedRefillSortedList = true;
    }

    void UpdateQuest(PlayerQuestDto record) => Quests[record.Id].Update(record);

    void DeleteOldQuests(HashSet<string> known)
    {
        foreach (string uid in Quests.Keys.Where(uid => !known.Contains(uid)).ToArray())
            RemoveQuest(uid);
    }

    void RemoveQuest(string uid) => _isNeedRefillSortedList |= Quests.Remove(uid);

    /// <summary>Creates the category from its id.</summary>
    public sealed class BaseQuestFactory : Factory<string, MainQuestCategory>;
}
