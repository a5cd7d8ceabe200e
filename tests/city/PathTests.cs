namespace Korvo.Tests.City;

using System.Numerics;
using Korvo.CityTraffic;
using Korvo.CityTraffic.AdditionalMath;
using Korvo.CityTraffic.Graph;
using Korvo.ContentBuilder.Models;
using Korvo.Engine;
using Korvo.Protocol;
using Map = Korvo.CityTraffic.Map;

/// <summary>Streets, routes and walking units, without a game.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class PathTests : IDisposable
{
    const float Tick = 1 / 30f;

    readonly Game _game = new();
    readonly List<WalkingUnit> _all = [];
    readonly List<string> _events = [];

    public PathTests()
    {
        _game.Step(TimeSpan.FromSeconds(Tick));
        UnitsSpawner.Time = 0;
    }

    public void Dispose() => _game.Dispose();

    /// <param name="pairs">
    /// The edges, such as "AB BC". The nodes are named A, B, C in the order of their places.
    /// </param>
    static Map CreateMap(string pairs, params (float X, float Z)[] places) =>
        new(
            new WaypointsData
            {
                Nodes =
                [
                    .. places.Select(
                        (p, i) =>
                            new TypedNode
                            {
                                ID = 'A' + i,
                                Name = $"{(char)('A' + i)}",
                                Position = new(p.X, 0, p.Z),
                            }
                    ),
                ],
                Edges = [.. pairs.Replace(" ", "").Select(name => (int)name)],
            }.GenerateGraph()
        );

    static Map Line => CreateMap("AB BC CD DE", (0, 0), (4, 0), (8, 0), (12, 0), (16, 0));

    UnitOnGraph Send(Map map, string route, bool isLooped = false, int wait = 0)
    {
        var points = route.Select(name => new CustomPathPoint { Name = $"{name}", Wait = new(wait, wait) });
        var (start, selector) = map.GetPathSelector(new() { Points = [.. points], Looped = isLooped });
        var unit = CreateUnit(start.OutEdges[^1], _all);
        unit.SetMover(selector);
        unit.GraphMover.Stopped += () => _events.Add($"stop {unit.SmoothPosition.X:0}");
        unit.GraphMover.StartMoving += () => _events.Add($"go {UnitsSpawner.Time:0}");
        unit.GraphMover.Ended += () => _events.Add("end");
        _all.Add(new(new(), null, unit, null));
        return unit;
    }

    static UnitOnGraph CreateUnit(Edge start, List<WalkingUnit> allUnits) =>
        new(start, moveSpeed: 1.35f, allUnits, isObstacle: false, edgeDistance: 1, speedMultiplier: 1);

    static void Run(UnitOnGraph unit, float seconds, bool inBackground = false)
    {
        for (float end = UnitsSpawner.Time + seconds; UnitsSpawner.Time < end; UnitsSpawner.Time += Tick)
            unit.GraphMover.Move(Tick, inBackground);
    }

    /// <summary>
    /// The search visits each node only once, so some distances are too long. This is known and accepted: people only
    /// make small detours because of it.
    /// </summary>
    [Fact]
    public void A_shorter_path_found_later_does_not_update_the_nodes_behind_it()
    {
        // Two paths lead from A to E: 20 metres by B, and 12 metres by C and D. F is one metre behind E.
        var map = CreateMap("AB AC BE CD DE EF", (0, 0), (8, 6), (0, 4), (0, 8), (0, 12), (0, 13));
        Assert.Equal([0, 10, 4, 8], new[] { "A", "B", "C", "D" }.Select(GetDistance));

        // The path by B has fewer nodes, so it is found first.
        Assert.Equal(12, GetDistance("E"));
        Assert.Equal(20 + 1, GetDistance("F"));

        float GetDistance(string node) => map.DijkstraPaths[map.NamedNodes["A"]].GetDistanceFrom(map.NamedNodes[node]);
    }

    /// <summary>From A, the unit can go to C by B or by D.</summary>
    [Theory]
    [InlineData("AD AB BC DC", false, "D")] // AD is listed first.
    [InlineData("AB AD BC DC", false, "B")] // AB is listed first.
    [InlineData("AB AD BC DC", true, "D")]
    public void Of_two_equal_paths_the_first_unlocked_one_is_taken(string pairs, bool isBLocked, string next)
    {
        var map = CreateMap(pairs, (0, 0), (4, 0), (4, 4), (0, 4));
        if (isBLocked)
            map.NamedNodes["B"].Lock("another unit");

        var currentEdge = map.NamedNodes["A"].InEdges[0]; // It ends at A.
        var pathToC = map.DijkstraPaths[map.NamedNodes["C"]];
        pathToC.TryGetNextEdge(currentEdge, out var nextEdge, id: "unit", ignoreObstacles: false);
        Assert.Same(map.NamedNodes[next], nextEdge.EndNode);
    }

    [Theory]
    // The unit stops at 7: one edge before D, and a little behind the position that it follows.
    [InlineData("ADE", false, "stop 7, go 10, end")]
    [InlineData("ADE", true, "end")]
    [InlineData("AB", false, "end")]
    public void A_walker_stops_before_a_waypoint_and_finishes_only_once(string route, bool inBackground, string events)
    {
        Run(Send(Line, route, wait: 5), 25, inBackground);
        Assert.Equal(events, string.Join(", ", _events));
    }

    [Fact]
    public void A_looped_route_with_a_single_node_does_not_move()
    {
        Run(Send(Line, "CC", isLooped: true), 25);
        Assert.StartsWith("stop", Assert.Single(_events));
    }

    [Fact]
    public void A_walker_goes_around_somebody_who_stands_in_his_way()
    {
        var walker = Send(Line, "AE");
        Send(Line, "BE"); // He does not move, because only the walker is run.
        Run(walker, seconds: 2.6f);
        Assert.InRange(walker.SmoothPosition.Z, 0.2f, 1); // Beside the line.
    }

    [Fact]
    public void A_walker_waits_30_seconds_before_he_walks_through_a_crowd()
    {
        var walker = Send(Line, "AE");
        Send(Line, "BE"); // He is alone, so the walker goes around him.

        // Behind him, there is a row of people across the whole street. Nobody moves, because only the walker is run.
        for (int z = -2; z <= 2; z++)
            Send(Line, "CE").SmoothPosition = new(10, 0, z);

        Run(walker, seconds: 10);
        Assert.StartsWith("stop", Assert.Single(_events)); // He has reached them.
        Run(walker, seconds: 20.6f);
        Assert.Single(_events); // He is still waiting.
        Run(walker, seconds: 20);
        Assert.Equal("end", _events[^1]);
    }

    [Theory]
    [InlineData(0, 1, 0.949f, 0.316f)]
    [InlineData(0, -1, 0.981f, -0.196f)]
    [InlineData(0, 0, 1, 0)]
    public void A_direction_turns_the_short_way_and_within_its_limit(float toX, float toZ, float x, float z) =>
        Assert.True(
            Vector3.Distance(new(x, 0, z), MathXZ.RotateWithLimit(Vector3.UnitX, new(toX, 0, toZ), 0.25f)) < 0.001f
        );

    [Fact]
    public void Heights_are_interpolated_even_at_negative_coordinates()
    {
        // The ground is 2 m high at (-2, 0), 4 m at (-4, 0), and 0 at all other corners of the grid.
        var heights = Json.Read<HeighMap>(
            "{_cellSize: 2, _heights: [{Key: {Item1: -1, Item2: 0}, Value: 2}, {Key: {Item1: -2, Item2: 0}, Value: 4}]}"
        );
        Assert.Equal(2, GetHeight(x: -2, z: 0));
        Assert.Equal((2 + 4) / 2f, GetHeight(x: -3, z: 0));
        Assert.Equal((2 + 4 + 0 + 0) / 4f, GetHeight(x: -3, z: 1));
        Assert.Equal(0, GetHeight(x: 5, z: 5));

        // The height of the position itself does not matter.
        float GetHeight(float x, float z) => heights.GetY(new(x, 9, z));
    }

    static Map CreateTownMap(int level) =>
        new(Json.Read<WaypointsData>(StreetsStep.CreateGraph(level)).GenerateGraph());

    /// <summary>
    /// People start up to 1.1 metres along an edge, so none may be shorter. They stop one edge before their destination,
    /// so none may be long.
    /// </summary>
    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4), InlineData(5)]
    public void All_edges_of_the_streets_are_between_1_and_3_metres_long(int level) =>
        Assert.All(CreateTownMap(level).Graph.GetEdges(), edge => Assert.InRange(edge.Distance, 1.11f, 3.01f));

    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4), InlineData(5)]
    public void People_walk_on_top_of_the_bridge(int level)
    {
        var middleOfBridge = new Vector3(0, 0, TownLand.GetRiverZ(0));
        Assert.True(CreateTownMap(level).Graph.HeighMap.GetY(middleOfBridge) > 0.4f);
    }

    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4), InlineData(5)]
    public void Every_named_place_can_be_reached_from_everywhere(int level)
    {
        var map = CreateTownMap(level);
        var pathsToPlaces = map.DijkstraPaths.Values;
        Assert.NotEmpty(pathsToPlaces);

        // Without a street to the place, the distance would be infinite.
        foreach (var path in pathsToPlaces)
            Assert.All(map.Graph.GetNodes(), node => Assert.True(float.IsFinite(path.GetDistanceFrom(node))));
    }

    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4), InlineData(5)]
    public void Walkers_can_reach_every_gate_from_any_other_along_the_streets(int level)
    {
        var map = CreateTownMap(level);
        foreach (var from in map.SpawnNodes)
        foreach (var to in map.SpawnNodes.Where(gate => gate != from))
        {
            var (start, selector) = map.GetPathSelector(
                new() { Points = [new() { Name = from.Name }, new() { Name = to.Name }] }
            );
            var unit = CreateUnit(start.OutEdges[0], allUnits: []);
            unit.SetMover(selector);

            Vector3? end = null;
            unit.GraphMover.Ended += () => end = unit.SmoothPosition;
            unit.GraphMover.Moved += (position, _) =>
            {
                float distanceToStreet = TownPlan.GetStreetDistance(new(position.X, position.Z), level);
                Assert.True(distanceToStreet < 1, $"{from.Name} to {to.Name}: {position}");
            };
            Run(unit, seconds: 90);
            Assert.NotNull(end);
            Assert.InRange(Vector3.Distance(to.Position, end.Value), 0, 1); // He has reached this very gate.
        }
    }
}
