/*
 * Keeps the id and position of a point, while Graph.CreateEdge fills the edge lists, which JSON
 * skips.
 */
namespace Korvo.CityTraffic.Graph;

using System.Numerics;
using Newtonsoft.Json;

/// <summary>A point of the street network.</summary>
public class Node
{
    public int ID;
    public Vector3 Position;

    [JsonIgnore]
    public readonly List<Edge> OutEdges = [];

    [JsonIgnore]
    public readonly List<Edge> InEdges = [];

    [Unused]
    [JsonIgnore]
    public IEnumerable<Edge> AllEdges => OutEdges.Concat(InEdges);
}
