namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Social;

/// <summary>The players with whom the player has a private channel, and their profiles.</summary>
sealed class ChatConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> GetClientState(Player player) => [];

    public IEnumerable<string> GetServerState(Account account) => [];

    public IEnumerable<string> GetClientState(ClientServerPair pair) =>
        pair.Get<ChannelsData>()
            .ActiveChannels.Where(channel => channel.IsPrivate)
            .Select(channel => Describe(channel.GetOtherPlayerInfo(pair.Get<Player>().ID)));

    public IEnumerable<string> GetServerState(Turn turn) =>
        turn.Account.Talk.Partners.Select(partner =>
            Describe(Conversations.CreatePlayerInfo(turn, turn.ForPlayer(partner)))
        );

    static string Describe(PlayerInfo partner) => $"talks with {Json.Write(partner)}";
}
