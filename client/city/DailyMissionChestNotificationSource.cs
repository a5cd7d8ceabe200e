namespace DailyMissions;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>Marks the chain of battles that a citizen has asked for, as long as some of it is left to win.</summary>
public sealed class DailyMissionChestNotificationSource(CampaignStorage campaignStorage, ActivityStorage activityStorage) : NotificationSource, IInitializable
{
    public void Initialize() => campaignStorage.OnMissionsUpdated += OnMissionsUpdated;

    public override void Dispose() => campaignStorage.OnMissionsUpdated -= OnMissionsUpdated;

    public override void RecreateNotification()
    {
        _notifications.Clear();
        foreach (var activity in activityStorage.Activities)
            if (activity is DailyMissionActivity { IsAllMisisonsComplete: false }) _notifications.Add(CreateForAll(NotificationBadgeType.DAILY_MISSION_CHEST));
    }

    void OnMissionsUpdated()
    {
        RecreateNotification();
        ExecuteUpdate();
    }
}
