namespace Korvo.Game.Player;

using Korvo.Protocol;

/// <summary>The floors of the tower, and how high the player has climbed.</summary>
public sealed class TowerStorage(DynamicConfig config, PlayerAccountInfo accountInfo)
{
    public int LastFloor => Math.Min(accountInfo.TowerLevel, config.TowerMissions.Count);
}
