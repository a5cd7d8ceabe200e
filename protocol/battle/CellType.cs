namespace Korvo.Battle.WorldSpace;

/// <summary>The kinds of cells on a battle map.</summary>
public enum CellType
{
    Empty = 0,
    Blocked = 1,
    FriendlySpawn = 2,
    EnemySpawn = 3,

    /// <summary>Units cannot walk here, but they can shoot across.</summary>
    BlockedButHole = 4,
}
