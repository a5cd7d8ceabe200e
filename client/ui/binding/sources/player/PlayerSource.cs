/*
 * Exposes the Player it is given, whereas PlayerSelectorSource exposes the selected one.
 */
namespace Korvo.UI;

using Korvo.Game.Player;

public sealed class PlayerSource(Player player) : DataSource<Player>(player);
