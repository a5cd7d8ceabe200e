/*
 * Fills the streets with walking units: citizens on request, passers-by on request or from a
 * timer. SetMap must run before a unit is created, because routes are resolved on the map that it
 * stores. Update advances the clock and creates a passer-by when one is due. The shorter
 * CreateUnit overloads only prepare a UnitCreateInfo; the last one checks the route, places the
 * unit on the graph, builds its model and connects movement to position and animation. The list of
 * units belongs to the caller as well, who sees each change to it.
 */
namespace Korvo.CityTraffic;

using System.Numerics;
using Citizens;
using Korvo.CityTraffic.Graph;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

/// <summary>Creates the citizens and passers-by in the streets, and counts the time for the traffic.</summary>
public sealed partial class UnitsSpawner(
    List<WalkingUnit> walkingUnits,
    Vector2 randomSpawnTime,
    ModelConstructor modelConstructor,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    Player player,
    Transform rootTransform,
    SpecialReactiveProperty<ModelSettings> modelSettings
)
{
    /// <summary>
    /// The maximum is exclusive, so a visit lasts 3 to 29 seconds.
    /// </summary>
    static readonly TwoValueRandom VisitTime = new(3, 30);

    Map _waypointsMap;
    float _nextSpawnTime;
    /// <summary>
    /// Starts at 0, so Update creates no passers-by until SetMaxUnits has raised it.
    /// </summary>
    int _maxUnits;

    /// <summary>The simulated time since the street network was loaded, in seconds.</summary>
    public static float Time { get; set; }

    public void SetMap(Map map)
    {
        // The old units go first, because their routes belong to the old graph while OnMove would
        // already read heights from the new map.
        DestroyAllUnits();
        ResetTime();
        _waypointsMap = map;
    }

    public void ResetTime()
    {
        Time = 0;
        _nextSpawnTime = GameRandom.Range(randomSpawnTime.X, randomSpawnTime.Y);
    }

    public void DestroyAllUnits()
    {
        walkingUnits.ForEach(unit => unit.Destroy());
        walkingUnits.Clear();
    }

    /// <summary>Limits the number of visible units. Citizens count towards the limit, but are never hidden.</summary>
    public void SetMaxUnits(int maxUnits)
    {
        _maxUnits = maxUnits;
        ShowUnits(maxUnits);
    }

    void ShowUnits(int count)
    {
        foreach (var (place, unit) in walkingUnits.Where(unit => !unit.IgnoreQualitySettings).Index())
            unit.Show(place < count);
    }

    public void Update(float elapsedTime, bool loadingModelsImmediately)
    {
        Time += elapsedTime;
        if (Time <= _nextSpawnTime)
            return;
        if (walkingUnits.Count < _maxUnits)
            CreateUnit(loadingModelsImmediately);
        // Set even if the streets were full or no unit could be made, so the next attempt waits
        // for a full interval instead of following in the next update. With a range of 10 to 40,
        // an attempt at 25 puts the next one between 35 and 65.
        _nextSpawnTime = Time + GameRandom.Range(randomSpawnTime.X, randomSpawnTime.Y);
    }

    public void CreateUnit(bool loadingModelsImmediately, Action<DummyLoader> onLoadingComplete = null) =>
        CreateUnit(GetStandardVisual(), loadingModelsImmediately, onLoadingComplete);

    /// <summary>
    /// Creates a citizen whatever the unit limit is, since only Update checks it. Without a visual
    /// id, a model string or a unit configuration no unit is made, and the callback is not called.
    /// </summary>
    public void CreateUnit(CitizenUnit citizenUnit, Action<DummyLoader> onLoadingComplete)
    {
        string id = citizenUnit.GetVisualId();
        if (string.IsNullOrEmpty(id))
        {
            VantorLog.LogError(LogCategory.PLAYER_STATE, "Visual id is null while creating citizen unit");
            return;
        }
        if (!modelConstructor.GetUnitModelString(id, out string model, out _, lod: 0))
            return;
        if (!clientConfigs.Value.Units.TryGetUnit(id, out var unit))
        {
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                $"Can not find unit with Visual id {id} while creating citizen unit"
            );
            return;
        }
        CreateUnit(
            new UnitCreateInfo
            {
                Type = WalkingUnitType.Citizen,
                UnitId = citizenUnit.Id,
                Visual = model,
                VisualWithoutWeapon = model,
                IgnoreQualitySettings = true,
                AnimatorOverrideName = unit.AnimatorOverrideName,
                IsCourier = citizenUnit.IsCourier,
                MoveSpeed = citizenUnit.GetMovementSpeed(),
                CustomPath = citizenUnit.GetCustomPath(),
                CustomAnims = citizenUnit.GetCustomAnims(),
            },
            loadingModelsImmediately: true,
            onLoadingComplete
        );
    }

    public void CreateUnit(
        UnitCreateInfo unitCreateInfo,
        bool loadingModelsImmediately,
        Action<DummyLoader> onLoadingComplete
    )
    {
        if (unitCreateInfo == null)
            return; // No passer-by is available.

        // The random route is stored in the given object, so that the check below and SpawnOnPath
        // work on the same one.
        unitCreateInfo.CustomPath ??= CreateRandomPath();
        // Must come before SpawnOnPath, whose lookups throw for an unknown name. A random route
        // can fail here too: a node that was not found leaves a point with a null name.
        if (!_waypointsMap.ContainsPath(unitCreateInfo.CustomPath))
        {
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                $"The path of the unit {unitCreateInfo.UnitId} contains an unknown waypoint"
            );
            return;
        }

        var onGraph = SpawnOnPath(unitCreateInfo, walkingUnits);
        string rootName = "unitRoot " + (string.IsNullOrEmpty(unitCreateInfo.UnitId) ? "" : "Player");
        var root = new SceneObject(rootName, rootTransform);
        root.Transform.Position = onGraph.Position;
        var model = new ModelController(
            root.Transform,
            unitCreateInfo,
            loadingModelsImmediately,
            modelSettings,
            onGraph.SpeedMultiplier,
            onLoadingComplete
        );
        var unit = new WalkingUnit(unitCreateInfo, root, onGraph, model);
        walkingUnits.Add(unit);

        onGraph.GraphMover.Moved += (position, direction) => OnMove(position, direction, root.Transform);
        onGraph.GraphMover.Ended += unit.Destroy;
        // The model may still be loading when these handlers run. The animation controller then
        // remembers only the latest of the two states and triggers it in Init.
        onGraph.GraphMover.Stopped += model.AnimController.SetIdle;
        onGraph.GraphMover.StartMoving += model.AnimController.SetWalk;
        model.AnimController.SetWalk(); // Set directly, because no event is raised for a unit that is already moving.
    }

    /// <summary>
    /// Replaces the height given by the mover with the height of the ground, which is interpolated
    /// between the corners of the grid cell.
    /// </summary>
    void OnMove(Vector3 newPosition, Vector3 dir, Transform root) =>
        Place(root, newPosition with { Y = _waypointsMap.Graph.HeighMap.GetY(newPosition) }, dir);

    public static void Place(Transform root, Vector3 position, Vector3 dir)
    {
        root.Position = position;
        // The vertical part of the direction is dropped, so that a unit stays upright on a slope.
        root.Rotation = Angles.LookRotation(dir with { Y = 0 });
    }

    UnitOnGraph SpawnOnPath(UnitCreateInfo createInfo, List<WalkingUnit> allUnits)
    {
        // The node and the selector must come from the same call: with RandomStart, the start is
        // drawn there, and a second call could draw another.
        var (start, selector) = _waypointsMap.GetPathSelector(createInfo.CustomPath);
        var unit = new UnitOnGraph(
            start.OutEdges.PickRandom(),
            createInfo.MoveSpeed,
            allUnits,
            isObstacle: false,
            edgeDistance: GameRandom.Range(1, 1.1f),
            speedMultiplier: 1
        );
        unit.SetMover(selector);
        return unit;
    }

    /// <summary>Creates a random route. Most units only cross the town; some stop at a place of interest.</summary>
    CustomPath CreateRandomPath()
    {
        // About 70 of 100 routes cross the town. The other 30 are split evenly, so each of the two
        // places of interest gets about 15 (0.3 × 0.5 = 0.15).
        if (GameRandom.RollChance(0.7f))
        {
            var startAndEnd = _waypointsMap.GetTwoSpawnNodes();
            // The wait keeps its default, which gives 0 seconds, and RandomStart stays false, so
            // the unit sets out from the first of the two nodes.
            return new() { Points = startAndEnd.ConvertAll(node => new CustomPathPoint { Name = node?.Name }) };
        }

        return GameRandom.RollChance(0.5f)
            ? StandardCustomPath(["Spawn_east"], "Interest_1", VisitTime, randomDirection: true)
            : StandardCustomPath(["Spawn_1", "Spawn_2"], "Interest_market", VisitTime, randomDirection: true);
    }

    /// <summary>
    /// Builds a route of three points with the stop in the middle. The last node is drawn from the
    /// spawn nodes outside startNodes, so a route from Spawn_1 cannot end at Spawn_2 when both are
    /// listed.
    /// </summary>
    CustomPath StandardCustomPath(string[] startNodes, string waitNode, TwoValueRandom waitTime, bool randomDirection)
    {
        List<CustomPathPoint> points =
        [
            new() { Name = startNodes.PickRandom() },
            new() { Name = waitNode, Wait = waitTime },
            new() { Name = _waypointsMap.GetRandomSpawnNodeExept(startNodes)?.Name },
        ];
        // Reversing swaps only the ends; the stop stays in the middle and keeps its wait. The unit
        // then enters at the freely drawn node and leaves at one of startNodes.
        if (randomDirection && GameRandom.RollChance(0.5f))
            points.Reverse();
        return new() { Points = points };
    }
}
