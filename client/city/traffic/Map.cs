/*
 * Indexes a street graph by spawn type, by name and by paths, so that a route given as node names
 * becomes a start node and a path selector. The constructor fills the collections, and the lookups
 * only read them. ContainsPath must accept a route before GetPathSelector gets it, because an
 * unknown name or an empty route throws there.
 */
namespace Korvo.CityTraffic;

using Korvo.CityTraffic.Graph;
using Korvo.Engine;
using Node = Korvo.CityTraffic.Graph.Node;

/// <summary>The street network, with its named nodes and the paths to each of them.</summary>
public sealed class Map
{
    public readonly Graph<TypedNode> Graph;
    public readonly List<TypedNode> SpawnNodes;
    public readonly Dictionary<string, TypedNode> NamedNodes;
    public readonly Dictionary<Node, DijkstraAllPath> DijkstraPaths;

    public Map(Graph<TypedNode> graph)
    {
        Graph = graph;
        SpawnNodes = [.. graph.GetNodes().Where(node => node.Type == NodeType.Spawner)];
        // Nodes without a name are left out. Two nodes with the same name make ToDictionary throw.
        NamedNodes = graph.GetNodes().Where(node => !string.IsNullOrEmpty(node.Name)).ToDictionary(node => node.Name);
        DijkstraPaths = NamedNodes.Values.ToDictionary(node => (Node)node, node => new DijkstraAllPath(node));
    }

    public List<TypedNode> GetTwoSpawnNodes()
    {
        var first = SpawnNodes.PickRandom();
        return [first, SpawnNodes.FindAll(node => node != first).PickRandom()];
    }

    /// <param name="randomStartNodes">The names of the nodes that must not be chosen.</param>
    public TypedNode GetRandomSpawnNodeExept(string[] randomStartNodes) =>
        SpawnNodes.FindAll(node => !randomStartNodes.Contains(node.Name)).PickRandom();

    public ComplexPathSelector.Point GetComplexPointByName(string name, TwoValueRandom wait) =>
        new(DijkstraPaths[NamedNodes[name]], wait);

    /// <summary>
    /// A null name is looked up as an empty string, which the constructor keeps out of NamedNodes,
    /// so it fails the check.
    /// </summary>
    public bool ContainsPath(CustomPath path) =>
        path.Points.Count > 0 && path.Points.TrueForAll(point => NamedNodes.ContainsKey(point.Name ?? ""));

    public (TypedNode Start, IPathSelector Selector) GetPathSelector(CustomPath path)
    {
        // With three points, a random start is 0, 1 or 2.
        int start = path.RandomStart ? GameRandom.Source.Next(path.Points.Count) : 0;
        var points = path.Points.ConvertAll(point => GetComplexPointByName(point.Name, point.Wait));
        return (NamedNodes[path.Points[start].Name], new ComplexPathSelector(points, path.Looped, start));
    }
}
