namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.UI;

/// <summary>The cards on the screen of activities, collected from all sources.</summary>
public sealed class ActivityStorage(UIMessenger uiMessenger) : IDisposable
{
    readonly List<IActivitySource> _activitySources = [];

    public List<Activity> Activities { get; private set; } = [];

    /// <summary>Adds a source. Its cards appear when it next raises its update event.</summary>
    public void RegisterActivitySource(IActivitySource source)
    {
        source.OnSourceUpdated += Rebuild;
        _activitySources.Add(source);
    }

    public bool IsRegionExist(string regionName) =>
        Activities.OfType<ICampagnActivity>().Any(card => card.GetRegionName() == regionName);

    public void Dispose()
    {
        foreach (var source in _activitySources)
            source.OnSourceUpdated -= Rebuild;
        _activitySources.Clear();
    }

    void Rebuild()
    {
        Activities = [.. _activitySources.SelectMany(source => source.GetActivities()).Order()];
        uiMessenger.Raise(UIEvents.UIEventsName.ACTIVITIES_UPDATED);
    }
}
