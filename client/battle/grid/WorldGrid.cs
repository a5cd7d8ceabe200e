namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Protocol;

/// <summary>The cells of the arena, and where they lie in the world. It is empty until a round gives it a map.</summary>
public sealed class WorldGrid
{
    Vector3 _startCellPosition;
    /// <summary>From one cell to the next, along the world's x and z.</summary>
    Vector2 _step;
    CellType[][] _cells = [];

    /// <summary>Width and height.</summary>
    public GridPosition GridSize => new(_cells.Length, _cells.Length == 0 ? 0 : _cells[0].Length);

    /// <param name="gridStartPoint">The middle of cell 0, 0.</param>
    public void UpdateGrid(Vector3 gridStartPoint, BattleMapSettings mapSettings)
    {
        (_startCellPosition, _cells) = (gridStartPoint, mapSettings.BattleMapGrid);
        _step = new Vector2(mapSettings.IsReflected ? 1 : -1, -1) * mapSettings.CellSizeModed;
    }

    public Vector3 GetCellWorldPosition(GridPosition cell) => _startCellPosition + new Vector3(cell.X * _step.X, 0, cell.Y * _step.Y);

    /// <summary>The nearest cell, which may lie outside the grid.</summary>
    public GridPosition GetCellPosition(Vector3 worldPosition)
    {
        var way = worldPosition - _startCellPosition;
        return new((int)MathF.Round(way.X / _step.X), (int)MathF.Round(way.Z / _step.Y));
    }

    public bool IsCellOutOfMap(GridPosition cell) => cell.X < 0 || cell.Y < 0 || cell.X >= GridSize.X || cell.Y >= GridSize.Y;

    /// <summary>It can be walked on.</summary>
    public bool IsCellEmpty(GridPosition cell) => TypeAt(cell) is not (CellType.Blocked or CellType.BlockedButHole);

    public bool SpawnPossibleAt(GridPosition cell, bool friendlyUnit) => TypeAt(cell) == (friendlyUnit ? CellType.FriendlySpawn : CellType.EnemySpawn);

    CellType TypeAt(GridPosition cell) => IsCellOutOfMap(cell) ? CellType.Blocked : _cells[cell.X][cell.Y];
}
