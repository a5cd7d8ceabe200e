/*
 * Answers what a cell allows: spawning and shooting follow from its fixed type, while walking
 * starts from the type and can change later.
 */
namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Protocol;

/// <summary>A cell of the arena.</summary>
public sealed partial class WorldCell(CellType type, GridPosition cellPosition, Vector3 worldPosition)
{
    [Unused]
    public Vector3 WorldPosition => worldPosition;
    public GridPosition CellPosition => cellPosition;
    public bool FriendSpawn => type == CellType.FriendlySpawn;
    public bool EnemySpawn => type == CellType.EnemySpawn;

    [Unused]
    public bool ShootObstacle => type == CellType.Blocked;

    /// <summary>
    /// Both blocked types stop walking, but BlockedButHole is no ShootObstacle.
    /// </summary>
    public bool Walkable { get; private set; } = type is not (CellType.Blocked or CellType.BlockedButHole);

    [Unused]
    public void SetObstacle(bool obstacle) => Walkable = !obstacle;
}
