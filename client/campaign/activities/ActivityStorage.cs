namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.UI;

/// <summary>The ways to play that the screen of activities offers.</summary>
public sealed class ActivityStorage(UIMessenger uiMessenger) : IDisposable
{
    readonly List<IActivitySource> _activitySources = [];

    public List<Activity> Activities { get; private set; } = [];

    /// <summary>Takes a source in. Its cards appear when it next says that they have changed.</summary>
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
