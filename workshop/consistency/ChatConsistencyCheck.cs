namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Social;

/// <summary>
/// Checks that client and server agree on the player's private channels, and the profiles of the other players in them.
/// </summary>
sealed class ChatConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> DescribeClientState(Player player) => [];

    public IEnumerable<string> DescribeServerState(Account account) => [];

    public IEnumerable<string> DescribeClientState(ClientServerPair pair) =>
        pair.GetService<ChannelsData>()
            .ActiveChannels.Where(channel => channel.IsPrivate)
            .Select(channel => DescribePartner(channel.GetOtherPlayerInfo(pair.GetService<Player>().ID)));

    public IEnumerable<string> DescribeServerState(Turn turn) =>
        turn.Account.Chat.Partners.Select(partner =>
            DescribePartner(Conversations.CreatePlayerInfo(turn, turn.ForPlayer(partner)))
        );

    static string DescribePartner(PlayerInfo partner) => $"private chat with {Json.Write(partner)}";
}
