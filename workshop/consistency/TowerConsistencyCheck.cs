namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>Checks that client and server agree on the tower floor that the player has reached.</summary>
sealed class TowerConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> DescribeClientState(Player player) => [$"floor {player.AccountInfo.TowerLevel}"];

    public IEnumerable<string> DescribeServerState(Account account) => [$"floor {account.Info.TowerLevel}"];
}
