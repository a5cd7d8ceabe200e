namespace Korvo.DevTools;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Battle.WorldSpace;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>Lets heroes walk along their paths in the arena of the grand tournament while its scene is open.</summary>
public sealed class GrandTournamentNavmeshTest(
    ModelLoader modelLoader,
    ModelConstructor modelConstructor,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    WorldGrid grid,
    DummyPool dummyPool,
    ServerBattleUnit.BattleUnitFactory unitFactory,
    BattleMessenger battleMessenger,
    GameMessenger gameMessenger,
    UIMessenger uiMessenger
) : IInitializable
{
    readonly List<UnitData> _units = [];
    GrandTournamentTestHeroesData[] _heroesData = [];

    /// <summary>Waits for the battle UI, because the health bars of the units need its canvas.</summary>
    public void Initialize() => battleMessenger.Subscribe<BattleUiInitializedSignal>(_ => SpawnAll());

    void SpawnAll()
    {
        _heroesData = SceneObject.FindActiveComponents<GrandTournamentTestHeroesData>();
        foreach (var data in _heroesData)
        foreach (var hero in data.Heroes)
            Spawn(data.Transform, hero);
        uiMessenger.Raise("ShowTestStage");
    }

    void Spawn(Transform parent, GrandTournamentTestHeroesData.HeroData hero)
    {
        string id = clientConfigs.Value.Units.Units.PickRandom().Id;
        modelConstructor.GetUnitModelString(id, out string model, out _, lod: 0);
        const int teamId = 1;
        var entity = new BattleEntity
        {
            TeamId = teamId,
            Id = "1",
            Position = new(parent.Position.X, parent.Position.Y), // Has no effect: StartWalking moves the unit.
            Health = 100,
            HealthMax = 100,
            Auras = [],
            Speed = 1,
            VisualId = model, // Here, the model string.
        };
        ContentReference[] deathEffects = [];
        dummyPool.GetDummy(body =>
        {
            unitFactory
                .Create(body.Object, parent.Position, teamId, BattleTeamEnum.TEAM_ONE, entity, deathEffects)
                .RootObject.Transform.SetParent(parent);
            modelLoader.AddModelToDummy(
                body.Object,
                animatorOverrideName: "",
                model,
                _ => StartWalking(body.Object, hero)
            );
        });
    }

    void StartWalking(SceneObject body, GrandTournamentTestHeroesData.HeroData hero)
    {
        // Adds the component for walking if it is missing, because units in ordinary battles do not have it.
        var agent = body.GetOrAddComponent<UnitNavMeshAgent>();
        agent.OnCompletePath += MoveToNextPoint;
        var randomCell = new GridPosition(
            GameRandom.Source.Next(grid.GridSize.X),
            GameRandom.Source.Next(grid.GridSize.Y)
        );
        List<Vector3> path = [.. hero.Path.Select(point => point.Position), grid.GetCellWorldPosition(randomCell)];
        var unit = new UnitData(agent, path) { CurrentPosition = 1 };
        _units.Add(unit);
        agent.nmAgent.Warp(unit.Path[0]);
        MoveToNextPoint(agent);
        // Ends the loading screen, which otherwise waits for the server's units.
        if (_units.Count == _heroesData.Sum(data => data.Heroes.Count))
            gameMessenger.RaiseEvent(new PreloadUnitsCompleteSignal());
    }

    void MoveToNextPoint(UnitNavMeshAgent agent)
    {
        var unit = _units.Find(unit => unit.Agent == agent);
        agent.SetDestinationToNextPosition(unit.Path[unit.CurrentPosition]);
        unit.CurrentPosition = (unit.CurrentPosition + 1) % unit.Path.Count;
    }

    sealed record UnitData(UnitNavMeshAgent Agent, List<Vector3> Path)
    {
        /// <summary>The index of the point to which the unit walks next.</summary>
        public int CurrentPosition { get; set; }
    }
}
