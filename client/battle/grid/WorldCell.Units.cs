/*
 * Tracks which unit occupies a cell and which has reserved it. A change that breaks the rules is
 * logged as an error and leaves the state as it was. Occupying a cell clears the same Walkable
 * flag that obstacles clear, so the checks also look at BattleUnit to tell the two apart.
 */
namespace Korvo.Battle.WorldSpace;

using Korvo.Battle.BattleUnit;
using Korvo.Logging;

// The unit that stands on the cell or has reserved it. Nothing uses this yet, because the snapshots contain the positions
// of all units.
public sealed partial class WorldCell
{
    [Unused]
    public IBattleUnit BattleUnit { get; private set; }

    [Unused]
    public IBattleUnit ReservedTo { get; private set; }

    /// <summary>
    /// The occupant itself has made the cell not walkable, so it must be let through by comparison.
    /// </summary>
    [Unused]
    public bool WalkableForUnit(IBattleUnit unit) => Walkable || unit == BattleUnit;

    [Unused]
    public bool ReservableForUnit(IBattleUnit unit) => !IsReservedToOther(unit) && WalkableForUnit(unit);

    [Unused]
    public void SetBattleUnit(IBattleUnit unit)
    {
        if (unit == null)
        {
            LogInvalidChange("Cannot capture cell with null");
        }
        else if (BattleUnit != null && BattleUnit != unit)
        {
            LogInvalidChange("Cannot set battle unit to already captured cell");
        }
        else if (BattleUnit == null && !Walkable)
        {
            // Without an occupant, only an obstacle can have cleared Walkable. A unit that already
            // stands here skips this check and may be set again.
            LogInvalidChange("Cannot set battle unit to obstacle cell");
        }
        else
        {
            BattleUnit = unit;
            ReservedTo = null;
            Walkable = false;
        }
    }

    [Unused]
    public void UnsetBattleUnit(IBattleUnit unit)
    {
        if (BattleUnit == null)
        {
            LogInvalidChange("Trying to vacate free cell");
        }
        else if (unit == null)
        {
            LogInvalidChange("Cannot vacate cell with null");
        }
        else if (unit != BattleUnit)
        {
            LogInvalidChange($"Only owner can vacate cell (owner = {BattleUnit}, pretender = {unit})");
        }
        else
        {
            // A unit can only arrive on a walkable cell, so this restores the value from before
            // its arrival.
            BattleUnit = null;
            Walkable = true;
        }
    }

    [Unused]
    public void SetReserve(IBattleUnit reserver)
    {
        if (ReservableForUnit(reserver))
            ReservedTo = reserver;
        else
            LogInvalidChange("Cannot reserve another's blocked/reserved cell");
    }

    [Unused]
    public void UnsetReserve(IBattleUnit reserver)
    {
        // A cell without a reservation passes this check, so releasing it twice does no harm.
        if (IsReservedToOther(reserver))
            LogInvalidChange("Cannot unreserve another's cell");
        else
            ReservedTo = null;
    }

    [Unused]
    bool IsReservedToOther(IBattleUnit unit) => ReservedTo != null && ReservedTo != unit;

    [Unused]
    static void LogInvalidChange(string reason) => VantorLog.LogError(LogCategory.BATTLE, reason);
}
