namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Social;

/// <summary>With whom the player has a channel of his own, and how the other one is shown there.</summary>
sealed class ChatAgreement : IAgreement
{
    public IEnumerable<string> Known(Player player) => [];

    public IEnumerable<string> Real(Account account) => [];

    public IEnumerable<string> Known(Pair pair) =>
        pair.Get<ChannelsData>()
            .ActiveChannels.Where(channel => channel.IsPrivate)
            .Select(channel => Tell(channel.GetOtherPlayerInfo(pair.Get<Player>().ID)));

    public IEnumerable<string> Real(Turn turn) =>
        turn.Account.Talk.Partners.Select(partner => Tell(Conversations.Introduce(turn, turn.With(partner))));

    static string Tell(PlayerInfo partner) => $"talks with {Json.Write(partner)}";
}
