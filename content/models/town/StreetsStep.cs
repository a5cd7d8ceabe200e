/*
 * Build writes one JSON graph per town level, starting at 1. CreateGraph cuts the streets into
 * short edges, and its local function Id turns points into node numbers, adding a node when a
 * point is new. Named places go through Id too, and only then are the nodes written out.
 */
namespace Korvo.ContentBuilder.Models;

using System.Numerics;
using Korvo.Protocol;

/// <summary>
/// Writes the graph on which people walk, for each level of the town. It has the same source as the visible streets,
/// <see cref="TownPlan"/>.
/// </summary>
public sealed class StreetsStep : IContentStep
{
    /// <summary>
    /// A node gets the spawner type when its place name starts with "Spawn"; nodes without a name
    /// are standard.
    /// </summary>
    const int StandardNode = 0;
    const int SpawnerNode = 1;

    /// <summary>The maximum length of an edge. People stop one edge before their destination.</summary>
    const float MaxEdgeLength = 3;

    public IReadOnlyList<string> Sources { get; } = [];

    public static string GetAddress(int level) => $"town_streets_{level}";

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        for (int level = 1; level <= TownPlan.MaxTownLevel; level++)
            output.AddFile($"town/{GetAddress(level)}.json", CreateGraph(level));
    }

    public static string CreateGraph(int level)
    {
        List<Vector2> points = [];
        List<int> edges = [];
        foreach (var street in TownPlan.GetStreets(level))
        foreach (var (from, to) in street.Points.Zip(street.Points.Skip(1)))
        {
            // Rounding up keeps pieces within the maximum: a length of 7 gives 3 pieces of 2.33.
            // Two equal points give 0 pieces and no edge.
            int pieces = (int)MathF.Ceiling(Vector2.Distance(from, to) / MaxEdgeLength);
            for (int i = 0; i < pieces; i++)
                edges.AddRange([
                    Id(Vector2.Lerp(from, to, i / (float)pieces)),
                    Id(Vector2.Lerp(from, to, (i + 1f) / pieces)),
                ]);
        }
        // This must come before the nodes are written, because Id may add a node for a place that
        // is on no street. Two places within 0.01 of each other would share an id and make
        // ToDictionary throw.
        var names = TownPlan.Places.ToDictionary(place => Id(place.Value), place => place.Key);
        // Edges is a flat list in which each two numbers form one edge. The Y of a plan point
        // becomes z. The heights cover x from -2 to 2 and z from 8 to 15.
        return Json.Write(
            new
            {
                Nodes = points.Select(
                    (p, id) =>
                        new
                        {
                            ID = id,
                            Position = new
                            {
                                x = p.X,
                                y = 0,
                                z = p.Y,
                            },
                            Name = names.GetValueOrDefault(id),
                            Type = names.GetValueOrDefault(id, "").StartsWith("Spawn", StringComparison.Ordinal)
                                ? SpawnerNode
                                : StandardNode,
                        }
                ),
                Edges = edges,
                // Only the bridge is above the level of the ground.
                HeighMap = new
                {
                    _cellSize = 1,
                    _heights = from x in Enumerable.Range(-2, 5)
                    from z in Enumerable.Range(8, 8)
                    select new { Key = new { Item1 = x, Item2 = z }, Value = TownLand.GetStreetHeight(z) },
                },
            }
        );

        // Points closer than 0.01 count as one node; this is what joins streets that share a
        // point. Numbers are list positions, so points must never be removed or reordered.
        int Id(Vector2 point)
        {
            if (points.FindIndex(known => Vector2.Distance(known, point) < 0.01f) is >= 0 and var id)
                return id;
            points.Add(point);
            return points.Count - 1;
        }
    }
}
