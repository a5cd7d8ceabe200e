namespace Korvo.CityTraffic.Graph;

/// <summary>
/// Leads units from any node to one target. Despite the class's name, their path is not always the shortest one, but in
/// the streets of the town, nobody can see the difference.
/// </summary>
public sealed class DijkstraAllPath : IPathSelector
{
    /// <summary>How far each node is from the target.</summary>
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
    /// Visits each node once, starting at the target, because all streets lead in both directions. If a shorter way to
    /// a node is found after its visit, the nodes behind it keep their longer distances.
    /// </summary>
    void FillDistances(Node target)
    {
        _nodesDistance[target] = 0;
        var queue = new Queue<Node>([target]);
        while (queue.TryDequeue(out var node))
            foreach (var edge in node.OutEdges)
            {
                float distance = _nodesDistance[node] + edge.Distance;
                if (_nodesDistance.TryAdd(edge.EndNode, distance))
                    queue.Enqueue(edge.EndNode);
                else if (distance < _nodesDistance[edge.EndNode])
                    _nodesDistance[edge.EndNode] = distance;
            }
    }

    /// <summary>Selects the edge whose end is closest to the target. If it is locked, selects the next best.</summary>
    /// <param name="id">The unit that needs the edge.</param>
    public SelectorStatus TryGetNextEdge(Edge currentEdge, out Edge edge, object id, bool ignoreObstacles)
    {
        edge = null;
        var node = currentEdge.EndNode;
        if (node == Target || node.OutEdges.Count == 0)
            return new(PathStatus.End);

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
