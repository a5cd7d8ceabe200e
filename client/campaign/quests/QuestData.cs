namespace Korvo.Game.Quests;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Tools;
using Korvo.UI;

/// <summary>
/// The player's quests, grouped by tabs. If an update arrives before the configuration, it is stored and applied later.
/// </summary>
[DataRoot("QuestData")]
public sealed class QuestData(
    CategoryFactory categoryFactory,
    UIMessenger uiMessenger,
    NotificationController notificationController,
    DynamicConfig dynamicConfig
) : IInitializable, IDisposable
{
    public const string DAILY_QUESTS_KEY = "DailyQuests";
    const string STORY_QUESTS_KEY = CategoryFactory.CATEGORY_NAME_OTHER;
    const float ToastSeconds = 2;

    /// <summary>Whether the quest book also lists service quests, which it normally hides.</summary>
    bool _showServiceQuests;
    bool _isMainQuestsEnabled;
    bool _isDailyQuestsEnebled;

    /// <summary>
    /// When the next day begins, by the server's clock. <see cref="QuestController"/> then requests the new quests.
    /// </summary>
    long _serverTime;

    // The last records that have arrived before the configuration. CreateCategories processes them.
    QuestListDto _tempQuests;
    DailyQuestsDto _tempDto;

    /// <summary>The quests of the story, which many names call main quests.</summary>
    MainQuestCategory _baseQuestsCategory;
    DailyQuestCategory _dailyQuestsCategory;

    /// <summary>Raised after every update from the server.</summary>
    public event Action OnUpdate;

    public Dictionary<string, QuestCategory> QuestCategories { get; } = [];
    public QuestCategory SelectedCategory { get; set; }

    /// <summary>Always empty. Screens read this list, but no code adds anything to it.</summary>
    public List<BaseQuest> ShortcutQuests { get; } = [];

    /// <summary>All quests of the story, but not the daily quests.</summary>
    public List<BaseQuest> AllQuests { get; } = [];

    /// <summary>True after the first update. The quests of the first update are not reported as new.</summary>
    public SpecialReactiveProperty<bool> IsQuestsInited { get; } = new(false);

    /// <summary>
    /// The quest on the quest button: a completed quest if there is one, otherwise the next quest of the story.
    /// Completed quests come first in the sorted list.
    /// </summary>
    public BaseQuest NextQuest =>
        _baseQuestsCategory?.SortedQuests is [{ IsCompleted: true } done, ..]
            ? done
            : _baseQuestsCategory?.SortedQuests.MinBy(quest => quest.QuestDto.SortOrder);
    public bool IsNeedShowQuestButton => _isMainQuestsEnabled || _isDailyQuestsEnebled;
    public List<QuestCategory> SortedCategories => [.. QuestCategories.Values.Order()];
    public int SecondsToDailyUpdate => Math.Max(0, TimeTools.GetSecondsUntil(_serverTime));
    public bool IsShortcutQuestsExists => ShortcutQuests.Count > 0;

    public void Initialize() => dynamicConfig.OnDataUpdated += CreateCategories;

    public void Dispose() => dynamicConfig.OnDataUpdated -= CreateCategories;

    void CreateCategories()
    {
        if (_dailyQuestsCategory == null)
        {
            _dailyQuestsCategory = categoryFactory.CreateDailyQuestCategory(DAILY_QUESTS_KEY);
            QuestCategories.Add(DAILY_QUESTS_KEY, _dailyQuestsCategory);
        }
        if (_baseQuestsCategory == null)
        {
            _baseQuestsCategory = categoryFactory.CreateMainQuestCategory(STORY_QUESTS_KEY);
            QuestCategories.Add(STORY_QUESTS_KEY, _baseQuestsCategory);
        }
        SelectedCategory ??= _dailyQuestsCategory;

        var quests = _tempQuests;
        var daily = _tempDto;
        _tempQuests = null;
        _tempDto = null;
        if (quests != null)
            Update(quests);
        if (daily != null)
            UpdateDailyQuests(daily);
    }

    public void Update(QuestListDto record)
    {
        if (_baseQuestsCategory == null)
        {
            _tempQuests = record;
            return;
        }

        EngineConsole.Write("QUEST_DEBUG: Update");
        var quests = (record.Quests ?? []).FindAll(quest => quest.Id != null);
        if (IsQuestsInited.Value)
            SendCompletedQuestsAnalytic(quests); // Before the update, which changes the states in AllQuests.
        _isMainQuestsEnabled = record.QuestButtonEnabled;

        try
        {
            _serverTime = record.DailyUpdateTime;
            _baseQuestsCategory.Update(quests, _isMainQuestsEnabled, _showServiceQuests);
            if (IsQuestsInited.Value)
            {
                // Until UpdateAllQuests, the list contains the quests of the last update.
                var newQuests = quests.FindAll(quest => GetQuest(quest.QuestId) == null);
                // Without the button, the player cannot look at the new quests.
                if (IsNeedShowQuestButton)
                    CheckNewQuests(newQuests);
                SendNewQuestsAnalytic(newQuests);
            }

            UpdateAllQuests();
            OnUpdate?.Invoke();
            IsQuestsInited.Value = true;
            uiMessenger.Raise(GameEvents.QUEST_DATA_UPDATED);
        }
        catch (Exception e)
        {
            // The next update contains all quests again.
            VantorLog.LogError(LogCategory.UI, $"Error when update quests: {e}");
        }
    }

    public void UpdateDailyQuests(DailyQuestsDto record)
    {
        if (_dailyQuestsCategory == null)
        {
            _tempDto = record;
            return;
        }

        record.Chests ??= [];
        record.Chests.Sort((one, other) => one.RequiredPoints.CompareTo(other.RequiredPoints));
        record.Quests ??= [];
        record.Quests.RemoveAll(quest => quest.QuestId == null || quest.Status == QuestStatus.Collected);

        _isDailyQuestsEnebled = record.DailyQuestButtonEnabled;
        _dailyQuestsCategory.Update(record);
        OnUpdate?.Invoke();
        uiMessenger.Raise(GameEvents.QUEST_DATA_UPDATED);
    }

    /// <summary>
    /// Prepares the quest screen before it opens: removes collected daily quests, and selects a tab. Keeps the last tab,
    /// unless it is locked. Then, selects the daily quests, or the story if these are also locked.
    /// </summary>
    public void UpdateDefaultSelectedCategory()
    {
        _dailyQuestsCategory?.RemoveCollectedQuests();
        if (SelectedCategory is null or { IsLocked: true })
            SelectedCategory = _dailyQuestsCategory is { IsLocked: false } ? _dailyQuestsCategory : _baseQuestsCategory;
    }

    public void ShowServiceQuests(bool show)
    {
        _showServiceQuests = show;
        _baseQuestsCategory?.PrepareQuestListToShow(show, force: true);
    }

    /// <param name="questId">The id of the template.</param>
    public BaseQuest GetQuest(string questId) => AllQuests.Find(quest => quest.QuestId == questId);

    /// <param name="id">The id of the player's quest.</param>
    public BaseQuest GetQuestById(string id) => AllQuests.Find(quest => quest.Id == id);

    /// <summary>Finds a completed quest whose reward contains gear for this slot; null if there is none.</summary>
    public BaseQuest FindRewardForSlot(ArtifactSlot slot) =>
        _baseQuestsCategory?.SortedQuests.Find(quest =>
            quest.IsCompleted && quest.RewardItemsList.OfType<ItemArtifact>().Any(gear => gear.Config.Slot == slot)
        );

    public void SelectStory() => SelectedCategory = _baseQuestsCategory;

    /// <summary>The position of a quest in the list of story quests; -1 if it is not in the list.</summary>
    public int IndexInStory(BaseQuest quest) => _baseQuestsCategory?.SortedQuests.IndexOf(quest) ?? -1;

    /// <summary>
    /// Whether the player is not working on any of these quests. This is also true of quests that he has not received
    /// yet, or whose reward he has collected.
    /// </summary>
    public bool CheckQuestsComplete(string[] questsIds) =>
        !AllQuests.Exists(quest => questsIds.Contains(quest.QuestId) && !quest.IsCompleted);

    void SendCompletedQuestsAnalytic(List<PlayerQuestDto> quests)
    {
        foreach (var quest in quests)
            if (quest.Status == QuestStatus.Completed && GetQuest(quest.QuestId) is { IsCompleted: false })
                Send(quest, "completed", completedAtOnce: false);
    }

    static void SendNewQuestsAnalytic(List<PlayerQuestDto> newQuests)
    {
        foreach (var quest in newQuests)
            Send(quest, "started", completedAtOnce: quest.Status == QuestStatus.Completed);
    }

    static void Send(PlayerQuestDto quest, string status, bool completedAtOnce)
    {
        int required = (int)(quest.Target?.RequiredCount ?? 0);
        // Here, the quest's progress is the current count. In the events of QuestController, it is the required one.
        VantorLog.PrecreatedLogs.Quests(
            quest.QuestId,
            status,
            isProgress: required != 0,
            questProgress: quest.TargetCurrentCount,
            currentProgress: required,
            completedAtOnce
        );
    }

    /// <summary>Shows a notification for each new quest.</summary>
    void CheckNewQuests(List<PlayerQuestDto> newQuests)
    {
        foreach (var quest in newQuests)
            if (!quest.isServiceQuest)
                notificationController.ShowNotification(
                    new NewQuestNotificationData
                    {
                        Text = "new_quest_notification".Translate(),
                        ShowTime = ToastSeconds,
                        IsCanStack = true,
                    }
                );
    }

    void UpdateAllQuests()
    {
        AllQuests.Clear();
        AllQuests.AddRange(_baseQuestsCategory.Quests.Values);
    }
}
