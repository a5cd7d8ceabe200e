namespace Korvo.Game.Quests;

using System.Globalization;
using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.UI;
using static Korvo.Game.DTO.NotificationBadgeType;

/// <summary>Shows badges for completed quests, chests to open, and daily quests that are new to the player.</summary>
public sealed class QuestNotificationSource : NotificationSource
{
    readonly QuestData _questData;

    public QuestNotificationSource(QuestData questData)
    {
        _questData = questData;
        questData.OnUpdate += RecreateNotification;
    }

    public override void Dispose() => _questData.OnUpdate -= RecreateNotification;

    public override void RecreateNotification()
    {
        _notifications.Clear();
        // The tab of the daily quests is also locked until their first record has arrived.
        foreach (var category in _questData.QuestCategories.Values.Where(category => !category.IsLocked))
        {
            if (category is MainQuestCategory story)
            {
                var completed = story.Quests.Values.Where(quest =>
                    quest is { IsServiceQuest: false, IsCompleted: true }
                );
                _notifications.AddRange(completed.Select(quest => CreateNotification(category, quest.QuestId)));
            }
            else if (category is DailyQuestCategory daily)
                _notifications.AddRange(GetDailyNotifications(daily));
        }
        ExecuteUpdate(); // OnUpdate calls this method directly, so nothing else reports the new badges.
    }

    /// <summary>
    /// Removes the badge for new daily quests when the player has seen it. Returns false for all other badges: they stay
    /// until the reward is collected.
    /// </summary>
    public override bool UnmarkNotification(NotificationBadgeData notif)
    {
        if (notif.Type != DAILY_QUESTS_UPDATED)
            return false;
        var badge = _notifications.Find(badge => badge.Type == DAILY_QUESTS_UPDATED);
        if (badge == null)
            return false;

        _notifications.Remove(badge);
        var daily = (DailyQuestCategory)_questData.QuestCategories[QuestData.DAILY_QUESTS_KEY];
        // The time at which these quests end also identifies them.
        string seen = daily.DailyData.NextUpdateTime.ToString(CultureInfo.InvariantCulture);
        Prefs.Set(PlayerPrefsConst.LAST_DAILY_QUEST_UPDATE_TIME, seen);
        return true;
    }

    static IEnumerable<NotificationBadgeData> GetDailyNotifications(DailyQuestCategory daily)
    {
        foreach (var quest in daily.DailyQuests.Where(quest => quest.IsCompleted))
            yield return CreateNotification(daily, quest.QuestId);

        foreach (var chest in daily.DailyData.Chests)
            if (chest.RequiredPoints <= daily.DailyData.Points && chest.Status == DailyChestStatus.Available)
                yield return Create(NOT_COLLECTED_QUEST_CHEST, daily.Id);

        // The time at which the quests end identifies them. UnmarkNotification stores it when the player has seen them.
        string stored = Prefs.GetString(PlayerPrefsConst.LAST_DAILY_QUEST_UPDATE_TIME, "0");
        long.TryParse(stored, CultureInfo.InvariantCulture, out long seen);
        if (seen != daily.DailyData.NextUpdateTime)
            yield return Create(DAILY_QUESTS_UPDATED, daily.Id);
    }

    static NotificationBadgeData CreateNotification(QuestCategory category, string questId) =>
        Create(COMPLETED_QUEST, $"{category.Id};{questId}");
}
