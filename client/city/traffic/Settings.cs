namespace Korvo.CityTraffic;

using System.Numerics;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>The settings for the traffic in a scene.</summary>
public sealed class Settings
{
    /// <summary>The shortest and longest time between two attempts to create a passer-by, in seconds.</summary>
    [Authored]
    public Vector2 RandomSpawnTime = new(10, 40);

    /// <summary>
    /// Loads the street network for a level. If the level has no network, loads the first one. If there are no networks
    /// at all, the callback is not called.
    /// </summary>
    public void GetWaypointsData(
        int level,
        List<CityWalkingWaypoints> waypoints,
        Action<ResourceTask<TextAsset>> onLoadComplete
    )
    {
        var found = waypoints.Find(entry => entry.Level == level) ?? waypoints.FirstOrDefault();
        if (found != null)
            ResourceManager.Instance.Load<TextAsset>(found.Data).OnLoadComplete += task => onLoadComplete(task);
    }
}
