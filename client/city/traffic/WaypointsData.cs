namespace Korvo.CityTraffic;

using Korvo.CityTraffic.Graph;

/// <summary>The file format of a street network.</summary>
public sealed class WaypointsData
{
    public List<TypedNode> Nodes = [];

    /// <summary>Pairs of node ids. The nodes of a pair are connected in both directions.</summary>
    public List<int> Edges = [];
    public HeighMap HeighMap = new();

    public Graph<TypedNode> GenerateGraph()
    {
        var graph = new Graph<TypedNode>(Nodes);
        // Each pair of entries contains the two nodes of a street.
        for (int i = 0; i < Edges.Count; i += 2)
            graph.CreateDualEdge(Edges[i], Edges[i + 1]);
        graph.SetHeightMap(HeighMap);
        return graph;
    }
}
