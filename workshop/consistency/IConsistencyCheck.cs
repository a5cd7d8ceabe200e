namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>One subsystem's state in short sentences, once as each side has it.</summary>
interface IConsistencyCheck
{
    IEnumerable<string> GetClientState(Player player);

    /// <summary>For what does not hang on the player.</summary>
    IEnumerable<string> GetClientState(ClientServerPair pair) => GetClientState(pair.Get<Player>());
    IEnumerable<string> GetServerState(Account account);

    /// <summary>For what does not stand in his account alone.</summary>
    IEnumerable<string> GetServerState(Turn turn) => GetServerState(turn.Account);
}
