namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Logging;
using Korvo.Protocol;

/// <summary>The cells of the arena. There are none until the first round has started.</summary>
public sealed class WorldGrid : IGridManager
{
    public static readonly GridPosition NoCell = new(-1, -1);

    Vector3 _startCellPosition;
    BattleMapSettings _mapSettings;
    float _cellSize;
    WorldCell[,] _cells = new WorldCell[0, 0];

    public GridPosition GridSize => new(_cells.GetLength(0), _cells.GetLength(1));

    /// <summary>
    /// The distance between columns along the world's x axis. It is negative, unless the map is mirrored.
    /// </summary>
    float ColumnStep => _mapSettings is { IsReflected: true } ? _cellSize : -_cellSize;

    public void UpdateGrid(Vector3 gridStartPoint, BattleMapSettings mapSettings)
    {
        _startCellPosition = gridStartPoint;
        _mapSettings = mapSettings;
        _cellSize = mapSettings.CellSizeModed;

        var map = mapSettings.BattleMapGrid;
        int height = map.Length == 0 ? 0 : map[0].Length;
        _cells = new WorldCell[map.Length, height];
        foreach (var cell in AllCells(GridSize))
            _cells[cell.X, cell.Y] = new(map[cell.X][cell.Y], cell, GetCellWorldPosition(cell));
    }

    /// <summary>All cells of a grid with this size, column by column.</summary>
    public static IEnumerable<GridPosition> AllCells(GridPosition size)
    {
        for (int x = 0; x < size.X; x++)
        for (int y = 0; y < size.Y; y++)
            yield return new(x, y);
    }

    public Vector3 GetCellWorldPosition(Vector2 cellPosition) =>
        _startCellPosition + new Vector3(cellPosition.X * ColumnStep, 0, -cellPosition.Y * _cellSize);

    public Vector3 GetCellWorldPosition(GridPosition cellPosition) =>
        GetCellWorldPosition(new Vector2(cellPosition.X, cellPosition.Y));

    public List<Vector3> GetCellsWorldPosition(List<GridPosition> cells) => cells.ConvertAll(GetCellWorldPosition);

    public GridPosition GetCellPosition(Vector3 worldPosition)
    {
        var way = worldPosition - _startCellPosition;
        return new((int)MathF.Round(way.X / ColumnStep), (int)MathF.Round(way.Z / -_cellSize));
    }

    /// <summary>The direction on the ground, as world x and z, in which a cell with this offset lies.</summary>
    public Vector2 GetWorldDirection((int X, int Y) offset) =>
        Vector2.Normalize(new(offset.X * MathF.Sign(ColumnStep), -offset.Y));

    public bool IsCellOutOfMap(GridPosition cell) =>
        cell.X < 0 || cell.Y < 0 || cell.X >= GridSize.X || cell.Y >= GridSize.Y;

    public bool IsCellOutOfMap(Vector3 worldPosition) => IsCellOutOfMap(GetCellPosition(worldPosition));

    /// <summary>Whether the cell has no obstacle. Units that stand on it do not matter.</summary>
    public bool IsCellEmpty(GridPosition cellPosition) => GetCellAt(cellPosition) is { Walkable: true };

    public bool SpawnPossibleAt(GridPosition cellPosition, bool friendlyUnit) =>
        !IsCellOutOfMap(cellPosition)
        && (friendlyUnit ? GetCellAt(cellPosition).FriendSpawn : GetCellAt(cellPosition).EnemySpawn);

    public WorldCell GetCellAt(GridPosition cellPosition)
    {
        if (!IsCellOutOfMap(cellPosition))
            return _cells[cellPosition.X, cellPosition.Y];
        VantorLog.Log(LogCategory.BATTLE, "WorldGrid: Invalid cell index");
        return null;
    }

    /// <summary>
    /// The cells within a radius around a position, column by column, each from its last row to its first. The radius
    /// is given in cells.
    /// </summary>
    public List<GridPosition> GetCellsAroundTarget(Vector3 centerPosition, float radius)
    {
        var center = GetCellPosition(centerPosition);
        var reach = (int)MathF.Ceiling(radius);
        var cells = new List<GridPosition>();
        for (int dx = -reach; dx <= reach; dx++)
        for (int dy = reach; dy >= -reach; dy--)
        {
            var cell = new GridPosition(center.X + dx, center.Y + dy);
            if (dx * dx + dy * dy <= radius * radius && !IsCellOutOfMap(cell))
                cells.Add(cell);
        }
        return cells;
    }
}
