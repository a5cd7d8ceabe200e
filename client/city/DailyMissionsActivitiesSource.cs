/*
 * Keeps at most one card for the daily missions and follows the controller's update event:
 * accepted missions create or refresh the card, anything else removes it.
 */
namespace DailyMissions;

using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>Provides the card for the daily missions, once they are accepted.</summary>
public sealed class DailyMissionsActivitiesSource(
    ActivityStorage activityStorage,
    DailyMissionsController dailyMissionsController,
    DailyMissionActivity.Factory activityFactory
) : IActivitySource, IInitializable
{
    DailyMissionActivity _activity;

    public Action OnSourceUpdated { get; set; }

    public void Initialize()
    {
        activityStorage.RegisterActivitySource(this);
        dailyMissionsController.OnDailyMissionsUpdated += OnDailyMissionsUpdated;
    }

    public List<Activity> GetActivities() => _activity == null ? [] : [_activity];

    void OnDailyMissionsUpdated(DailyMissionEntity entity)
    {
        if (entity is { IsDailyMissionsExist: true })
        {
            // An existing card is updated in place, so its object stays the same until the
            // missions are gone.
            _activity ??= activityFactory.Create();
            _activity.Update(entity.QuestName, entity.FinishTime, entity.MissionConfig);
        }
        else
            _activity = null;
        // Raised after _activity has changed, so listeners that call GetActivities get the new
        // state.
        OnSourceUpdated?.Invoke();
    }
}
