namespace Korvo.LocalServer;

// The data that only the snapshots of debug battles contain.
public sealed partial class BattleView
{
    void AddDebugData(BattleEntity entity, BattleUnit unit)
    {
        entity.RowData =
            $"busy {unit.BusySteps}  load {Math.Max(unit.AttackCooldown, 0):0}  +{unit.DamageDealt} −{unit.DamageTaken}";
        if (!unit.IsAlive)
            return;
        if (unit.State == UnitState.walk)
            entity.NextPosition = BattleGrid.ToPoint(unit.Cell);
        var (target, goal) = battle.PredictTarget(unit);
        entity.FullPathDebug =
            target == null ? [] : [.. battle.Grid.GetReversedPath(goal).Reverse().Select(BattleGrid.ToPoint)];
    }

    /// <summary>The occupied cells with the ids of their units. A moving unit occupies several cells.</summary>
    List<BattleUpdateModel.CellInfo> GetOccupiedCells() =>
        [
            .. battle.Grid.OccupiedCells.Select(occupied => new BattleUpdateModel.CellInfo
            {
                X = occupied.Cell.X,
                Y = occupied.Cell.Y,
                Id = GetClientId(occupied.Unit),
            }),
        ];
}
