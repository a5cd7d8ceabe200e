namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Compares the player's friends, friend requests and blocked players, with their profiles.</summary>
sealed class FriendConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> GetClientState(Player player) => [];

    public IEnumerable<string> GetServerState(Account account) => [];

    public IEnumerable<string> GetClientState(ClientServerPair pair)
    {
        var storage = pair.Get<FriendsStorage>();
        return Describe(
            new()
            {
                ActiveFriends = Records(storage.Friends),
                SentRequests = Records(storage.SentRequests),
                ReceivedRequests = Records(storage.ReceivedRequests),
                BlockedFriends = Records(storage.BlockedFriends),
            }
        );

        static List<FriendData> Records(List<BaseFriendEntity> players) => players.ConvertAll(other => other.Data);
    }

    public IEnumerable<string> GetServerState(Turn turn) => Describe(FriendRequests.Show(turn));

    static IEnumerable<string> Describe(FriendsData around) =>
        [
            .. around.ActiveFriends.Select(other => $"friend {DescribePlayer(other)}"),
            .. around.SentRequests.Select(other => $"request to {DescribePlayer(other)}"),
            .. around.ReceivedRequests.Select(other => $"request from {DescribePlayer(other)}"),
            .. around.BlockedFriends.Select(other => $"blocked player {other.FriendId}"),
        ];

    static string DescribePlayer(FriendData other) =>
        $"{other.FriendId} {other.Name} {other.Avatar} {other.Border}, here {other.Online}, level {other.PlatformLevel}, "
        + $"power {other.SquadRating}, clan {Json.Write(other.ClanShortInfo)}";
}
