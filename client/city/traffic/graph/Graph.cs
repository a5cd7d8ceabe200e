/*
 * Builds directed edges between nodes found by id, and enters each edge in both of its nodes,
 * where path selection reads OutEdges. WaypointsData passes in the nodes first, because edges look
 * them up, and the height map last.
 */
namespace Korvo.CityTraffic.Graph;

/// <summary>The nodes of the street network, and the edges between them.</summary>
public sealed class Graph<T>
    where T : Node
{
    readonly OrderedDictionary<int, T> _nodes = [];
    readonly Dictionary<int, Edge> _edges = [];
    int _nextEdgeId;

    /// <exception cref="ArgumentException">Two nodes have the same id.</exception>
    public Graph(IEnumerable<T> nodes)
    {
        foreach (var node in nodes)
            _nodes.Add(node.ID, node);
    }

    public HeighMap HeighMap { get; private set; }

    public IEnumerable<T> GetNodes() => _nodes.Values;

    [Unused]
    public IEnumerable<Edge> GetEdges() => _edges.Values;

    public void SetHeightMap(HeighMap heighMap) => HeighMap = heighMap;

    public Edge CreateEdge(T node1, T node2)
    {
        var edge = new Edge(_nextEdgeId++, node1, node2);
        // Length and direction come from the node positions at this moment. If a node moves later,
        // they stay the same until Update runs again.
        edge.Update();
        node1.OutEdges.Add(edge);
        node2.InEdges.Add(edge);
        _edges[edge.ID] = edge;
        return edge;
    }

    public void CreateDualEdge(int nodeId1, int nodeId2)
    {
        // An unknown id throws before either edge exists, because both lookups run before the
        // first call.
        CreateEdge(_nodes[nodeId1], _nodes[nodeId2]);
        CreateEdge(_nodes[nodeId2], _nodes[nodeId1]);
    }
}
