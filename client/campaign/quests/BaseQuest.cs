namespace Korvo.Game.Quests;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.DTO.Quests;
using Korvo.Logging;
using Korvo.UI;

/// <summary>A quest with the last state from the server: one of the story, or the base of another kind.</summary>
[IsBase]
public class BaseQuest(ItemFactory itemFactory, NotificationController notificationController) : IComparable<BaseQuest>
{
    const float ToastSeconds = 2;

    /// <summary>The rewards, by the ids of their records.</summary>
    public OrderedDictionary<string, ItemBase> RewardItems { get; } = [];

    /// <summary>The same rewards, for templates.</summary>
    public List<ItemBase> RewardItemsList { get; } = [];
    public PlayerQuestDto QuestDto { get; private set; }

    /// <summary>
    /// The id of the player's quest. In contrast to <see cref="QuestId"/>, it is different for each player.
    /// </summary>
    public string Id => QuestDto.Id;

    /// <summary>The id of the quest's template, which all players share.</summary>
    [IsKey]
    public string QuestId => QuestDto.QuestId;
    public string VisualScript => QuestDto.visualScript;
    public bool DisableQuickShow => QuestDto.DisableQuickShow;
    public string Category => QuestDto.CategoryType;
    public BaseQuestTarget Target => QuestDto.Target;
    public bool IsCompleted => QuestDto.Status == QuestStatus.Completed;
    public bool IsCollected => QuestDto.Status == QuestStatus.Collected;

    /// <summary>Whether the quest is internal: hidden, and without a notification when it is completed.</summary>
    public bool IsServiceQuest => QuestDto.isServiceQuest;

    /// <summary>Whether the reward can be requested before the quest is completed.</summary>
    public bool IsCanAutoComplete => QuestDto.IsUserCanComplete;
    public bool IsNeedShowRewards => RewardItemsList.Count > 0;
    public bool IsNeedShowProgress => QuestRequiredCount > 1;

    /// <summary>Whether to show the progress: the quest has several steps, and is not completed yet.</summary>
    public bool IsUnderWay => IsNeedShowProgress && !IsCompleted;

    /// <summary>Whether the quest counts anything, even a single step. Only the statistics need it.</summary>
    public bool IsQuestWithProgress => QuestRequiredCount != 0;
    public int QuestCurrentCount => QuestDto.TargetCurrentCount;
    public int QuestRequiredCount => (int)(QuestDto.Target?.RequiredCount ?? 0);
    public float CompletePercent => QuestRequiredCount == 0 ? 0 : (float)QuestCurrentCount / QuestRequiredCount;
    public int[] ProgressData => [QuestCurrentCount, QuestRequiredCount];

    [Unused]
    public List<long> ProgressCollection => [QuestCurrentCount, QuestRequiredCount];
    public string ProgressText => QuestDto.TargetName.Translate(QuestCurrentCount, QuestRequiredCount);
    public string QuestName => Localization.Text(QuestDto.Name);
    public string QuestDescription => QuestDto.Desc.Translate(QuestRequiredCount);

    /// <summary>Whether the target is to complete daily quests, which are on another tab of the quest book.</summary>
    public bool IsDoneInTheBook => Target is { Type: QuestTargetType.Quest_daily };
    public string KindPicture => QuestDestinations.GetIcon(Target);

    /// <summary>The text of the button that leads to the place where the quest is done.</summary>
    public string WayKey => QuestDestinations.GetButtonTextKey(DisableQuickShow ? null : Target, VisualScript);

    /// <summary>Sorts completed quests first, then those with the most progress.</summary>
    public virtual int CompareTo(BaseQuest other)
    {
        int order = other.IsCompleted.CompareTo(IsCompleted);
        if (order == 0)
            order = other.CompletePercent.CompareTo(CompletePercent);
        if (order == 0)
            order = QuestDto.SortOrder.CompareTo(other.QuestDto.SortOrder);
        return order != 0 ? order : string.CompareOrdinal(QuestDto.Name, other.QuestDto.Name);
    }

    /// <summary>Stores the new state. If the quest has just been completed, also shows a message.</summary>
    public virtual void Update(PlayerQuestDto record)
    {
        if (
            QuestDto is { isServiceQuest: false, Status: not QuestStatus.Completed }
            && record.Status == QuestStatus.Completed
        )
            notificationController.ShowNotification(
                new QuestCompleteNotificationData { Text = RemoveTags(QuestName), ShowTime = ToastSeconds }
            );
        QuestDto = record;
        UpdateRewards();
    }

    /// <summary>Removes markup from a name. A "&lt;" that no "&gt;" follows is ordinary text.</summary>
    internal static string RemoveTags(string text)
    {
        for (int start = text.IndexOf('<'); start >= 0; start = text.IndexOf('<', start))
        {
            int end = text.IndexOf('>', start);
            if (end < 0)
                break;
            text = text.Remove(start, end - start + 1);
        }
        return text;
    }

    void UpdateRewards()
    {
        var rewards = (QuestDto.PossibleItems ?? []).FindAll(reward => reward.Item?.Id != null);
        foreach (var reward in rewards)
        {
            if (RewardItems.TryGetValue(reward.Item.Id, out var known))
                known.Update(reward.Item);
            else if (itemFactory.GetItem(reward.Item) is { } item)
                RewardItems.Add(reward.Item.Id, item);
            else
                VantorLog.LogError(LogCategory.PLAYER_STATE, "Can't create quest reward: " + reward.Item.Id);
        }

        var oldIds = RewardItems.Keys.Where(id => !rewards.Exists(reward => reward.Item.Id == id)).ToArray();
        foreach (string id in oldIds)
            RewardItems.Remove(id);

        RewardItemsList.Clear();
        RewardItemsList.AddRange(RewardItems.Values);
    }

    public sealed class Factory : Factory<BaseQuest>;
}
