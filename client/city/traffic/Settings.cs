namespace Korvo.CityTraffic;

using System.Numerics;
using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>What a scene says about its traffic.</summary>
public sealed class Settings
{
    /// <summary>The least and the most seconds between two tries to send a passer-by.</summary>
    [Authored]
    public Vector2 RandomSpawnTime = new(10, 40);

    /// <summary>A level without streets of its own gets the first; without any, nothing is called.</summary>
    public void GetWaypointsData(
        int level,
        List<CityWalkingWaypoints> waypoints,
        Action<ResourceTask<TextAsset>> onLoadComplete
    )
    {
        if ((waypoints.Find(entry => entry.Level == level) ?? waypoints.FirstOrDefault()) is { } found)
            ResourceManager.Instance.Load<TextAsset>(found.Data).OnLoadComplete += task => onLoadComplete(task);
    }
}
