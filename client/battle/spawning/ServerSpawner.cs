namespace Korvo.Battle;

using Korvo.Battle.Messenger;
using Korvo.Battle.Model;
using Korvo.Battle.UnitSpawn;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Engine;
using Korvo.Game.Labyrinth;
using Korvo.Remote;

/// <summary>Creates the units and projectiles in the snapshots, as soon as the UI for the units' bars exists.</summary>
public sealed class ServerSpawner : IDisposable
{
    readonly BattleUnitSpawner _unitSpawner;
    readonly BattleEntitySpawner _entitySpawner;
    readonly RemoteBattleModel _battleModel;
    readonly BattleInviteCallbackModel _invite;
    readonly BattleUnitSource _unitSource;
    readonly LabyrinthController _labyrinthController;
    IDisposable _firstSpawn;
    bool _uiInited;
    bool _hasSpawned;

    public ServerSpawner(
        BattleUnitSpawner unitSpawner,
        BattleEntitySpawner entitySpawner,
        BattleMessenger battleMessenger,
        RemoteBattleModel battleModel,
        BattleInviteCallbackModel invite,
        BattleUnitSource unitSource,
        LabyrinthController labyrinthController
    )
    {
        _unitSpawner = unitSpawner;
        _entitySpawner = entitySpawner;
        _battleModel = battleModel;
        _invite = invite;
        _unitSource = unitSource;
        _labyrinthController = labyrinthController;
        unitSpawner.DummyPoolInitialized += PreloadUnits;
        battleMessenger.Subscribe<BattleReceivedInitialState>(_ => TrySpawnAll());
        battleMessenger.Subscribe<BattleUiInitializedSignal>(_ =>
        {
            _uiInited = true;
            TrySpawnAll();
        });
        battleModel.Status.Subscribe(status =>
        {
            if (status == BattleStatus.End)
                unitSpawner.StopWaitingForUnits();
        });
        // Ignores entities that appear earlier, because SpawnAll creates them.
        battleMessenger.Subscribe<SpawnEntityRemoteSignal>(signal =>
        {
            if (_hasSpawned)
                AddNewEntity(signal.Entity, initialSpawn: false);
        });
    }

    public void Dispose() => _firstSpawn?.Dispose();

    void PreloadUnits()
    {
        // In all other battles, each unit loads when it appears.
        bool arePreloaded =
            _invite.Type
            is BattleType.PVE
                or BattleType.TOWER
                or BattleType.TUTORIAL
                or BattleType.GRIND
                or BattleType.EVENT
                or BattleType.DAILY
                or BattleType.SMALL_QUEST
                or BattleType.DAILY_SIDE
                or BattleType.LABYRINTH;
        if (arePreloaded)
        {
            foreach (string enemy in GetEnemyVisualIds())
                _unitSpawner.PreloadMonsterUnit(enemy);
            foreach (var hero in _unitSource.GetAllUnits(_invite.Type))
                _unitSpawner.PreloadUnit(hero.VisualId, AnimationConst.GetAnimForWoman(hero.IsWoman), hero.ModelToLoad);
        }
        _unitSpawner.CheckLoadingComplete();
    }

    /// <summary>
    /// Returns the enemies to preload. The invite lists each kind of enemy only once, but a cell of the labyrinth lists
    /// every enemy.
    /// </summary>
    IEnumerable<string> GetEnemyVisualIds()
    {
        if (_invite.Type != BattleType.LABYRINTH)
            return _invite.EnemyVisualIds;
        var cell = _labyrinthController.LabyrinthEntity?.GetCell(_invite.MissionName) as BattleLabyrinthCell;
        return cell?.Enemies.Select(enemy => enemy.VisualId) ?? [];
    }

    void TrySpawnAll()
    {
        if (_uiInited && _battleModel.IsInited.Value)
            _firstSpawn ??= Clock.NextFrame(SpawnAll);
    }

    void SpawnAll()
    {
        _hasSpawned = true;

        // The field is empty if a tester has removed all enemies, and the player returns before he has placed a hero.
        if (_battleModel.AllEntities.Count == 0)
            _unitSpawner.StopWaitingForUnits();
        foreach (var entity in _battleModel.AllEntities)
            AddNewEntity(entity, initialSpawn: true);
    }

    void AddNewEntity(BattleEntity entity, bool initialSpawn)
    {
        if (entity.Type is EntityTypes.Unit or EntityTypes.Tower)
            _unitSpawner.SpawnUnit(
                entity,
                new((int)entity.Position.X, (int)entity.Position.Y),
                entity.TeamId,
                entity.TeamSide,
                initialSpawn
            );
        else
            _entitySpawner.SpawnEntityByCell(entity, entity.Position);
    }
}
