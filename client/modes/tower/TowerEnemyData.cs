namespace Korvo.Game.Tower;

using Korvo.Game.Player;

/// <summary>An enemy on a floor of the tower.</summary>
public sealed class TowerEnemyData
{
    /// <summary>Null if the client's tables do not contain the enemy.</summary>
    public AvatarSourceData AvatarData;
    public bool IsBoss;
    public float BossScaleOffset;

    public TowerEnemyData Self => this;
}
