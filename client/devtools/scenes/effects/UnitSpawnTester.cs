/*
 * Puts the selected unit into the battle under one fixed id, by which the other controls of the
 * scene find it. Spawn builds the entity, hands it to BattleUnitSpawner and schedules the signal
 * for its removal. SelectUnit must run before Spawn, which takes the visual id from it;
 * EffectsStage does so when it starts.
 */
namespace Korvo.VfxTestInvironment;

using Korvo.Battle;
using Korvo.Battle.Messenger;
using Korvo.Battle.UnitSpawn;
using Korvo.Engine;
using Korvo.Protocol;

/// <summary>Adds a unit to the effects scene, and removes it after <see cref="_killAfter"/> seconds.</summary>
public sealed class UnitSpawnTester : Component
{
    public const string SpawnedId = "10";
    const int TeamId = 0;

    string _unitId;

    [Authored]
    GridPosition _spawnPosition = new(5, 5);

    [Authored]
    float _unitScale = 1;

    [Authored]
    float _killAfter = 10;
    UnitsInBattle _unitsInBattle;
    BattleUnitSpawner _battleUnitSpawner;
    BattleMessenger _battleMessenger;

    [Inject]
    void Construct(UnitsInBattle unitsInBattle, BattleUnitSpawner battleUnitSpawner, BattleMessenger battleMessenger)
    {
        _unitsInBattle = unitsInBattle;
        _battleUnitSpawner = battleUnitSpawner;
        _battleMessenger = battleMessenger;
    }

    /// <summary>
    /// Only stores the id, so a unit that is already there keeps its look, and the choice counts
    /// from the next Spawn.
    /// </summary>
    public void SelectUnit(UnitInfo unit) => _unitId = unit.UnitVisual;

    /// <summary>Adds the selected unit, unless the scene already contains one.</summary>
    public void Spawn()
    {
        if (_unitsInBattle.GetUnitById(SpawnedId) != null)
            return;
        var entity = new BattleEntity
        {
            Id = SpawnedId,
            VisualId = _unitId,
            Position = new(_spawnPosition.X, _spawnPosition.Y),
            Scale = _unitScale,
            Auras = [],
        };
        _battleUnitSpawner.SpawnUnit(entity, _spawnPosition, TeamId, BattleTeamEnum.TEAM_ONE, initialSpawn: false);
        // Holds the same entity that was spawned, so the signal names the right unit even if
        // another one is selected before the timer ends.
        var removal = new RemoveEntityRemoteSignal(entity, isUpdate: true);
        Clock.After(_killAfter, () => _battleMessenger.RaiseEvent(removal), this);
    }
}
