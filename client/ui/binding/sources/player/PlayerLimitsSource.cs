namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>"PlayerLimits": how far the player may go for now.</summary>
public sealed class PlayerLimitsSource(PlayerLimits playerLimits) : DataSource<PlayerLimits>(playerLimits);
