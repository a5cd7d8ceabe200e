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
        bool isChanged = _activities.RemoveAll(card => !events.Exists(shown => shown.EventId == card.EventId)) > 0;
        // Ignores banners of the web platform, because they have no card, even if they have a region.
        foreach (var shown in events.OfType<ClientInGameEvent>())
        {
            if (string.IsNullOrEmpty(shown.MapRegionId) || _activities.Exists(card => card.EventId == shown.EventId))
                continue;
            _activities.Add(activityFactory.Create(shown));
            isChanged = true;
        }
        if (isChanged)
            OnSourceUpdated?.Invoke();
    }
}
