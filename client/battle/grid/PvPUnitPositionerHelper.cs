namespace Korvo.Battle;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>
/// Provides random cells on the opponent's side, so that his heroes can be shown without revealing where they stand.
/// </summary>
public sealed class PvPUnitPositionerHelper(IGridManager grid) : IInitializable
{
    const int TRIES_TO_GET_FREE_CELL = 5;

    readonly List<CellInfo> _enemyCells = [];

    public void Initialize() =>
        _enemyCells.AddRange(
            WorldGrid
                .AllCells(grid.GridSize)
                .Where(cell => grid.SpawnPossibleAt(cell, friendlyUnit: false))
                .Select(cell => new CellInfo { Cell = cell })
        );

    /// <summary>Returns a random free cell for a unit, or its real cell if a few random tries find none.</summary>
    [Unused]
    public GridPosition GetFreeCell(string unitId, Vector2 realPosition)
    {
        _enemyCells.Find(info => info.UnitId == unitId)?.UnitId = "";
        var realCell = new GridPosition((int)realPosition.X, (int)realPosition.Y);
        if (_enemyCells.Count == 0)
            return realCell;

        for (int i = 0; i < TRIES_TO_GET_FREE_CELL; i++)
        {
            var info = _enemyCells[GameRandom.Source.Next(_enemyCells.Count)];
            if (info.UnitId != "")
                continue;
            info.UnitId = unitId;
            return info.Cell;
        }

        VantorLog.LogError(LogCategory.BATTLE, "Cannot find free cell for enemy!");
        return realCell;
    }

    sealed class CellInfo
    {
        public GridPosition Cell;
        public string UnitId = "";
    }
}
