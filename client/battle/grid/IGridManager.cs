namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Protocol;

/// <summary>The cells of the arena and their positions in the world.</summary>
public interface IGridManager
{
    /// <param name="gridStartPoint">The centre of cell 0, 0.</param>
    void UpdateGrid(Vector3 gridStartPoint, BattleMapSettings mapSettings);

    /// <summary>The width and height in cells.</summary>
    GridPosition GridSize { get; }

    /// <summary>The centre of a cell in the world. Fractions give positions between cells.</summary>
    Vector3 GetCellWorldPosition(Vector2 cellPosition);
    Vector3 GetCellWorldPosition(GridPosition cellPosition);

    /// <summary>The nearest cell, which may lie outside the grid.</summary>
    GridPosition GetCellPosition(Vector3 worldPosition);

    /// <summary>Whether units of this side can be placed on the cell, even if it is occupied now.</summary>
    bool SpawnPossibleAt(GridPosition cellPosition, bool friendlyUnit);

    /// <summary>Whether units can walk on the cell.</summary>
    [Unused]
    bool IsCellEmpty(GridPosition cellPosition);

    /// <summary>Null outside the grid.</summary>
    [Unused]
    WorldCell GetCellAt(GridPosition cellPosition);

    bool IsCellOutOfMap(Vector3 worldPosition);
}
