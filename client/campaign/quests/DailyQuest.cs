namespace Korvo.Game.Quests;

using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.DTO.Quests;
using Korvo.UI;

public sealed class DailyQuest(NotificationController notificationController) : IComparable<DailyQuest>
{
    PlayerDailyQuestView _questDto;
    bool _isRemoved;

    [IsKey]
    public string QuestId => _questDto.QuestId;
    public bool IsCompleted => !_isRemoved && _questDto.Status == QuestStatus.Completed;
    public bool IsCollected => _isRemoved || _questDto.Status == QuestStatus.Collected;
    public string QuestName => _questDto.Name.Translate(QuestRequiredCount);
    public int QuestCurrentCount => _questDto.TargetCurrentCount;
    public int QuestRequiredCount => (int)(_questDto.Target?.RequiredCount ?? 0);
    public int[] ProgressData => [QuestCurrentCount, QuestRequiredCount];
    public float CompletePercent => QuestRequiredCount == 0 ? 0 : (float)QuestCurrentCount / QuestRequiredCount;
    public long PointsCount => _questDto.Reward;
    public BaseQuestTarget Target => _questDto.Target;
    public string WayKey => QuestDestinations.GetButtonTextKey(Target);

    /// <summary>
    /// Whether to show the button that opens the right screen. It is hidden if the target is to complete other daily
    /// quests.
    /// </summary>
    public bool IsNeedShowWay => !IsCompleted && !IsCollected && Target is not { Type: QuestTargetType.Quest_daily };

    /// <summary>Sorts completed quests first, then those with the most progress.</summary>
    public int CompareTo(DailyQuest other)
    {
        int order = other.IsCompleted.CompareTo(IsCompleted);
        if (order == 0)
            order = other.CompletePercent.CompareTo(CompletePercent);
        return order != 0 ? order : string.CompareOrdinal(_questDto.Name, other._questDto.Name);
    }

    /// <summary>Updates the quest, and shows a notification when it is no longer in progress.</summary>
    public void Update(PlayerDailyQuestView record)
    {
        if (_questDto is { Status: QuestStatus.Started } && record.Status != QuestStatus.Started)
            notificationController.ShowNotification(
                new QuestCompleteNotificationData { Text = BaseQuest.RemoveTags(QuestName) }
            );
        _questDto = record;
    }

    /// <summary>Marks the quest as collected, because the server no longer sends it.</summary>
    public void MarkRemoved() => _isRemoved = true;

    public sealed class Factory : Factory<DailyQuest>;
}
