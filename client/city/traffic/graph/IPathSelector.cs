namespace Korvo.CityTraffic.Graph;

/// <summary>A walker never holds a whole way: at each corner he asks for the next stretch.</summary>
public interface IPathSelector
{
    /// <summary>Chooses among the edges that leave the end of <paramref name="currentEdge"/>.</summary>
    /// <param name="id">Who asks; his own locks are not in his way.</param>
    SelectorStatus TryGetNextEdge(Edge currentEdge, out Edge edge, object id, bool ignoreObstacles);
}

/// <param name="WaitTime">Seconds to stand before taking the edge.</param>
public readonly record struct SelectorStatus(PathStatus Status, int WaitTime = 0);

public enum PathStatus
{
    Ok = 0,

    /// <summary>No edge can be taken now.</summary>
    Stop = 1,

    /// <summary>The target is reached, or a dead end.</summary>
    End = 2,
}
