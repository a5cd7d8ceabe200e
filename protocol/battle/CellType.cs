namespace Korvo.Battle.WorldSpace;

/// <summary>What a map says of one cell.</summary>
public enum CellType
{
    Empty = 0,
    Blocked = 1,
    FriendlySpawn = 2,
    EnemySpawn = 3,

    /// <summary>Nobody walks here, but shots pass.</summary>
    BlockedButHole = 4,
}
