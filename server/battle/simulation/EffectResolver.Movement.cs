namespace Korvo.LocalServer;

using System.Numerics;

// The effects that move units: leaps, pushes and pulls.
sealed partial class EffectResolver
{
    /// <summary>How many steps a leap takes in the client.</summary>
    const int LeapSteps = 9;

    /// <summary>How many steps a teleported unit is invisible in the client.</summary>
    const int BlinkSteps = 4;

    /// <summary>How many steps a pushed or pulled unit needs to its new cell in the client.</summary>
    const int ThrowSteps = 5;

    /// <summary>
    /// Makes a unit attack this target next, and moves it to a free cell beside the target, over everything between
    /// them. Units only jump when their skill starts, so there is no attack to cancel.
    /// </summary>
    void JumpToTarget(PerkEffect effect, BattleUnit unit, BattleUnit target)
    {
        unit.ForcedTarget = target;
        if (BattleGrid.SquaredDistance(unit, target) <= 1)
            return;
        var cell = grid.FindFreeCellBeside(target, unit.Cell);
        if (cell == null)
            return;

        grid.Place(unit, cell.Value);
        unit.AddAura(
            new(effect.Does, unit)
            {
                StepsLeft = effect.Does == EffectKind.Leap ? LeapSteps : BlinkSteps,
                Visual = FindAuraVisual(effect),
            }
        );
    }

    /// <summary>Moves a unit to any free cell. Its current action is cancelled.</summary>
    public void TeleportUnit(BattleUnit unit, GridPosition cell)
    {
        Relocate(unit, cell, UnitState.idle, BlinkSteps);
        unit.AddAura(
            new(EffectKind.Blink, unit)
            {
                StepsLeft = BlinkSteps,
                Visual = tables.Auras.Find(aura => aura.Kind == EffectKind.Blink),
            }
        );
    }

    /// <summary>Pushes a unit straight back, until an obstacle or another unit stops it.</summary>
    void PushBack(BattleUnit pusher, BattleUnit target, int cells)
    {
        // A unit in the centre of a spell is pushed towards its own side.
        var away =
            target.Cell == pusher.Cell
                ? new(pusher.ForwardDirection, 0)
                : Vector2.Normalize(BattleGrid.ToPoint(target.Cell) - BattleGrid.ToPoint(pusher.Cell));
        var x = (int)MathF.Round(away.X);
        var y = (int)MathF.Round(away.Y);
        var cell = target.Cell;
        for (int i = 0; i < cells && grid.CanMove(cell, new(cell.X + x, cell.Y + y)); i++)
            cell = new(cell.X + x, cell.Y + y);
        ThrowUnit(target, cell, UnitState.push);
    }

    void PullCloser(PerkEffect effect, BattleUnit unit, BattleUnit target)
    {
        if (BattleGrid.SquaredDistance(unit, target) <= 1)
            return;
        var cell = grid.FindFreeCellBeside(unit, target.Cell);
        if (cell == null)
            return;

        bool wasMoved = ThrowUnit(target, cell.Value, UnitState.idle);
        if (wasMoved)
            target.AddAura(new(effect.Does, unit) { StepsLeft = ThrowSteps, Visual = FindAuraVisual(effect) });
    }

    /// <summary>Moves a unit to a cell and cancels its attack. Has no effect on large or braced units.</summary>
    bool ThrowUnit(BattleUnit unit, GridPosition cell, UnitState state)
    {
        if (cell == unit.Cell || unit.Fighter.Girth > 0 || unit.HasAura(EffectKind.Brace))
            return false;
        Relocate(unit, cell, state, ThrowSteps);
        unit.ThrowTarget = cell;
        return true;
    }

    void Relocate(BattleUnit unit, GridPosition cell, UnitState state, int busySteps)
    {
        grid.Place(unit, cell);
        unit.State = state;
        unit.BusySteps = busySteps;
        unit.Attack = null;
        unit.PreviousCell = null;
    }
}
