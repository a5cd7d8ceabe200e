namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>Describes the state of one subsystem in short sentences, as the client and as the server have it.</summary>
interface IConsistencyCheck
{
    IEnumerable<string> DescribeClientState(Player player);

    /// <summary>Override this method for state that does not belong to <see cref="Player"/>.</summary>
    IEnumerable<string> DescribeClientState(ClientServerPair pair) => DescribeClientState(pair.GetService<Player>());
    IEnumerable<string> DescribeServerState(Account account);

    /// <summary>Override this method for state that is not stored in the account.</summary>
    IEnumerable<string> DescribeServerState(Turn turn) => DescribeServerState(turn.Account);
}
