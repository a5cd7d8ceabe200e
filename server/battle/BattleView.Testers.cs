namespace Korvo.LocalServer;

// The data that only the snapshots of debug battles contain.
public sealed partial class BattleView
{
    void AddPlans(BattleEntity entity, Combatant who)
    {
        entity.RowData = $"busy {who.Busy}  load {Math.Max(who.Reloading, 0):0}  +{who.Dealt} −{who.Taken}";
        if (!who.IsAlive)
            return;
        if (who.State == UnitState.walk)
            entity.NextPosition = Field.PointOf(who.Cell);
        var (target, goal) = battle.Foresee(who);
        entity.FullPathDebug = target == null ? [] : [.. battle.Field.WayBack(goal).Reverse().Select(Field.PointOf)];
    }

    /// <summary>The occupied cells with the ids of their units. A moving unit occupies several cells.</summary>
    List<BattleUpdateModel.CellInfo> Holders() =>
        [
            .. battle.Field.Held.Select(held => new BattleUpdateModel.CellInfo
            {
                X = held.Cell.X,
                Y = held.Cell.Y,
                Id = IdOf(held.Holder),
            }),
        ];
}
