namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.InGameEvents;

/// <summary>Provides a card for each running event that has its own region on the map.</summary>
public sealed class InGameEventActivitiesSource(
    ActivityStorage activityStorage,
    InGameEventsStorage inGameEventsStorage,
    InGameEventActivity.Factory activityFactory
) : IActivitySource, IInitializable
{
    readonly List<InGameEventActivity> _activities = [];

    public Action OnSourceUpdated { get; set; }

    public void Initialize()
    {
        activityStorage.RegisterActivitySource(this);
        inGameEventsStorage.OnInGameEventsUpdated += OnEventsUpdated;
    }

    public List<Activity> GetActivities() => [.. _activities];

    void OnEventsUpdated(List<BaseInGameEvent> events)
    {
        int removedCount = _activities.RemoveAll(card => !events.Exists(running => running.EventId == card.EventId));
        bool isChanged = removedCount > 0;

        // Ignores banners of the web platform, because they have no card, even if they have a region.
        foreach (var running in events.OfType<ClientInGameEvent>())
        {
            if (string.IsNullOrEmpty(running.MapRegionId))
                continue;
            if (_activities.Find(card => card.EventId == running.EventId) is { } knownCard)
            {
                knownCard.SetEvent(running);
                continue;
            }

            _activities.Add(activityFactory.Create(running));
            isChanged = true;
        }

        if (isChanged)
            OnSourceUpdated?.Invoke();
    }
}
