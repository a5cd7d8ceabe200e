/*
 * Tells one floor per side, so floor 4 against floor 5 gives two differences, one for each side.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>How high the player has climbed.</summary>
sealed class TowerAgreement : IAgreement
{
    public IEnumerable<string> Known(Player player) => [$"floor {player.AccountInfo.TowerLevel}"];

    public IEnumerable<string> Real(Account account) => [$"floor {account.Info.TowerLevel}"];
}
