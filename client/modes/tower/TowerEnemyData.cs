namespace Korvo.Game.Tower;

using Korvo.Game.Player;

/// <summary>An enemy on a floor of the tower, as it is shown.</summary>
public sealed class TowerEnemyData
{
    /// <summary>Null if the tables do not know its look.</summary>
    public AvatarSourceData AvatarData;
    public bool IsBoss;
    public float BossScaleOffset;

    public TowerEnemyData Self => this;
}
