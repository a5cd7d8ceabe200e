namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Compares the player's private channels, and the profiles of the other players in them.</summary>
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
