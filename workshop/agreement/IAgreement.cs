namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>One subsystem's state in short sentences, once as each side has it.</summary>
interface IAgreement
{
    IEnumerable<string> Known(Player player);

    /// <summary>For what does not hang on the player.</summary>
    IEnumerable<string> Known(Pair pair) => Known(pair.Get<Player>());
    IEnumerable<string> Real(Account account);

    /// <summary>For what does not stand in his account alone.</summary>
    IEnumerable<string> Real(Turn turn) => Real(turn.Account);
}
