namespace Korvo.CityTraffic.Graph;

/// <summary>
/// Finds the path from any node to one target. Unlike Dijkstra's algorithm, it does not always find the shortest path.
/// In the town, where all edges are short, the detours are small.
/// </summary>
public sealed class DijkstraAllPath : IPathSelector
{
    readonly Dictionary<Node, float> _nodesDistance = [];

    public DijkstraAllPath(Node target)
    {
        Target = target;
        FillDistances(target);
    }

    public Node Target { get; }

    /// <summary>
    /// Returns infinity if no street leads from the node to the target. In the town, all nodes are connected.
    /// </summary>
    public float GetDistanceFrom(Node node) => _nodesDistance.GetValueOrDefault(node, float.PositiveInfinity);

    /// <summary>
    /// Visits each node once, in the order of discovery. A shorter path that is found later does not update the other
    /// nodes. Starts at the target, because every street leads in both directions.
    /// </summary>
    void FillDistances(Node target)
    {
        _nodesDistance[target] = 0;
        var queue = new Queue<Node>([target]);
        while (queue.TryDequeue(out var node))
            foreach (var edge in node.OutEdges)
            {
                if (!_nodesDistance.ContainsKey(edge.EndNode))
                    queue.Enqueue(edge.EndNode);
                _nodesDistance[edge.EndNode] = Math.Min(
                    GetDistanceFrom(edge.EndNode),
                    _nodesDistance[node] + edge.Distance
                );
            }
    }

    public SelectorStatus TryGetNextEdge(Edge currentEdge, out Edge edge, object id, bool ignoreObstacles)
    {
        edge = null;
        var node = currentEdge.EndNode;
        if (node == Target || node.OutEdges.Count == 0)
            return new(PathStatus.End);

        // Selects the edge whose end is closest to the target. The lengths of the edges themselves do not count.
        float shortestDistance = float.MaxValue;
        foreach (var candidate in node.OutEdges)
        {
            bool isLocked = candidate.EndNode is TypedNode end && end.IsLocked(id);
            if (isLocked && !ignoreObstacles)
                continue;

            float distance = GetDistanceFrom(candidate.EndNode);
            if (distance < shortestDistance)
            {
                edge = candidate;
                shortestDistance = distance;
            }
        }
        return new(edge != null ? PathStatus.Ok : PathStatus.Stop);
    }
}
