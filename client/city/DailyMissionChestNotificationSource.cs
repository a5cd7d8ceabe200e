namespace DailyMissions;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Marks the daily missions of a citizen until all of them are won.</summary>
public sealed class DailyMissionChestNotificationSource(
    CampaignStorage campaignStorage,
    ActivityStorage activityStorage,
    UIMessenger uiMessenger
) : NotificationSource, IInitializable
{
    IDisposable _cardSubscription;

    /// <summary>
    /// Also updates with the activities, because the card can appear or disappear without a change of the missions.
    /// </summary>
    public void Initialize()
    {
        campaignStorage.OnMissionsUpdated += Update;
        _cardSubscription = uiMessenger.Subscribe(ACTIVITIES_UPDATED, _ => Update());
    }

    public override void Dispose()
    {
        campaignStorage.OnMissionsUpdated -= Update;
        _cardSubscription?.Dispose();
    }

    public override void RecreateNotification()
    {
        _notifications.Clear();
        // Despite its name, this badge marks missions that are not won yet.
        foreach (var activity in activityStorage.Activities)
            if (activity is DailyMissionActivity { IsAllMisisonsComplete: false })
                _notifications.Add(CreateForAll(NotificationBadgeType.DAILY_MISSION_CHEST));
    }

    void Update()
    {
        RecreateNotification();
        ExecuteUpdate();
    }
}
