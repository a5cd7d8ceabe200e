/*
 * Creates its cards once at the start and offers the same objects from then on; ActivityStorage
 * collects them when OnSourceUpdated is raised.
 */
namespace Korvo.Game.Player;

using Korvo.Engine;

/// <summary>Provides the cards that always exist: campaign, PvP and tower.</summary>
public sealed class StaticActivitiesSource(
    ActivityStorage activityStorage,
    CampaignActivity.Factory campaignFactory,
    PvPActivity.Factory pvpFactory,
    TowerActivity.Factory towerFactory
) : IActivitySource, IInitializable
{
    readonly List<Activity> _activities = [];

    public Action OnSourceUpdated { get; set; }

    public void Initialize()
    {
        // Must come before the event below, because the storage subscribes here and would
        // otherwise miss it.
        activityStorage.RegisterActivitySource(this);
        _activities.AddRange([campaignFactory.Create(), pvpFactory.Create(), towerFactory.Create()]);
        OnSourceUpdated?.Invoke();
    }

    public List<Activity> GetActivities() => _activities;
}
