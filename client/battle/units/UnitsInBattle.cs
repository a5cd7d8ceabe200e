namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.BattleUnit;
using Korvo.Battle.Messenger;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.Extensions;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;

/// <summary>All units on the field, living and dead.</summary>
public sealed class UnitsInBattle
{
    readonly BattleInviteCallbackModel _invite;
    readonly Dictionary<string, IBattleUnit> _units = [];
    readonly Dictionary<int, List<IBattleUnit>> _unitsByTeam = [];

    public UnitsInBattle(BattleMessenger battleMessenger, BattleInviteCallbackModel invite)
    {
        _invite = invite;
        // These handlers run first, so that the other subscribers of the signals find the unit here.
        battleMessenger.Subscribe<BattleUnitSpawnedSignal>(signal => AddUnit(signal.BattleUnit), highPriority: true);
        battleMessenger.Subscribe<BattleUnitRemovedSignal>(
            signal => RemoveBattleUnit(signal.BattleUnit),
            highPriority: true
        );
    }

    public IReadOnlyDictionary<string, IBattleUnit> Units => _units;

    /// <summary>
    /// The number of the player's living units, without those of allies. Only exact while heroes are placed: it is not
    /// updated when a unit dies.
    /// </summary>
    public SpecialReactiveProperty<int> FriendlyUnitsCount { get; } = new();

    public void AddUnit(IBattleUnit unit)
    {
        if (!_units.TryAdd(unit.Uid, unit))
        {
            VantorLog.LogError(LogCategory.BATTLE, "UnitsInBattle already contains that unit");
            return;
        }
        _unitsByTeam.GetOrAdd(unit.TeamId).Add(unit);
        UpdateFriendlyCount();
    }

    public void RemoveBattleUnit(IBattleUnit unit)
    {
        if (!_units.Remove(unit.Uid, out var known))
            return;
        _unitsByTeam[known.TeamId].Remove(known);
        UpdateFriendlyCount();
    }

    public IBattleUnit GetUnitById(string id) => string.IsNullOrEmpty(id) ? null : _units.GetValueOrDefault(id);

    public List<IBattleUnit> GetUnitsByTeam(int teamId) => _unitsByTeam.GetValueOrDefault(teamId) ?? [];

    /// <summary>Whether a unit of an allied player stands on the cell.</summary>
    public bool IsCellBusyByAlly(GridPosition cell) =>
        _units.Values.Any(unit =>
            unit.Team == TeamAttitude.Friendly
            && unit.TeamId != _invite.TeamId
            && Vector2.Round(unit.BattleEntity.Position) == new Vector2(cell.X, cell.Y)
        );

    void UpdateFriendlyCount() =>
        FriendlyUnitsCount.Value = GetUnitsByTeam(_invite.TeamId).Count(unit => unit.BattleEntity.Health > 0);
}
