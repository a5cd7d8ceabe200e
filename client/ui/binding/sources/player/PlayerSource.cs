namespace Korvo.UI;

using Korvo.Game.Player;

/// <summary>"Player"</summary>
public sealed class PlayerSource(Player player) : DataSource<Player>(player);
