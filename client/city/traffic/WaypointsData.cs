namespace Korvo.CityTraffic;

using Korvo.CityTraffic.Graph;

/// <summary>The file that holds the streets of one level of the town.</summary>
public sealed class WaypointsData
{
    public List<TypedNode> Nodes = [];

    /// <summary>Ids of nodes, in pairs that are joined both ways.</summary>
    public List<int> Edges = [];
    public HeighMap HeighMap = new();

    public Graph<TypedNode> GenerateGraph()
    {
        var graph = new Graph<TypedNode>(Nodes);
        for (int i = 0; i < Edges.Count; i += 2)
            graph.CreateDualEdge(Edges[i], Edges[i + 1]);
        graph.SetHeightMap(HeighMap);
        return graph;
    }
}
