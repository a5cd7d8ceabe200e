namespace Korvo.CityTraffic.Graph;

/// <summary>Selects the next edge for a unit at each node. Units do not store a complete path.</summary>
public interface IPathSelector
{
    /// <summary>Selects one of the edges that start at the end of <paramref name="currentEdge"/>.</summary>
    /// <param name="id">The unit that needs the edge. It can use the nodes that it has locked itself.</param>
    SelectorStatus TryGetNextEdge(Edge currentEdge, out Edge edge, object id, bool ignoreObstacles);
}

/// <param name="WaitTime">The seconds to wait before the unit continues on the edge.</param>
public readonly record struct SelectorStatus(PathStatus Status, int WaitTime = 0);

public enum PathStatus
{
    Ok = 0,

    /// <summary>All edges are blocked now.</summary>
    Stop = 1,

    /// <summary>The target or a dead end is reached.</summary>
    End = 2,
}
