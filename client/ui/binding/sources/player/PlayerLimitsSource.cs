namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>The data root "PlayerLimits": the limits and requirements that the server has set for the player.</summary>
public sealed class PlayerLimitsSource(PlayerLimits playerLimits) : DataSource<PlayerLimits>(playerLimits);
