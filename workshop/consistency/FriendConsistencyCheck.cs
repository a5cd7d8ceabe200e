/*
 * Brings the friend lists of both sides into one FriendsData each and describes them with the same
 * code, so that ConsistencyCheck can compare the lines as sets. The client's lists come from its
 * FriendsStorage, the server's from FriendRequests. The overloads for Player and Account return
 * nothing, because the ones for ClientServerPair and Turn do the work.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Social;

/// <summary>
/// Checks that client and server agree on the player's friends, friend requests and blocked players, with their
/// profiles.
/// </summary>
sealed class FriendConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> DescribeClientState(Player player) => [];

    public IEnumerable<string> DescribeServerState(Account account) => [];

    public IEnumerable<string> DescribeClientState(ClientServerPair pair)
    {
        var storage = pair.GetService<FriendsStorage>();
        return DescribeFriends(
            new()
            {
                ActiveFriends = GetRecords(storage.Friends),
                SentRequests = GetRecords(storage.SentRequests),
                ReceivedRequests = GetRecords(storage.ReceivedRequests),
                BlockedFriends = GetRecords(storage.BlockedFriends),
            }
        );

        static List<FriendData> GetRecords(List<BaseFriendEntity> players) => players.ConvertAll(other => other.Data);
    }

    public IEnumerable<string> DescribeServerState(Turn turn) => DescribeFriends(FriendRequests.GetFriends(turn));

    /// <summary>
    /// The words before the player tell the lists apart, so a player in the wrong list yields two
    /// differences. Blocked players are compared by id alone, and an outdated name or level does
    /// not matter for them.
    /// </summary>
    static IEnumerable<string> DescribeFriends(FriendsData friends) =>
        [
            .. friends.ActiveFriends.Select(other => $"friend {DescribePlayer(other)}"),
            .. friends.SentRequests.Select(other => $"request to {DescribePlayer(other)}"),
            .. friends.ReceivedRequests.Select(other => $"request from {DescribePlayer(other)}"),
            .. friends.BlockedFriends.Select(other => $"blocked player {other.FriendId}"),
        ];

    /// <summary>
    /// Volatile values such as the online state and the power are included, so the client must have
    /// received the latest profile of a friend for the lines to match.
    /// </summary>
    static string DescribePlayer(FriendData other) =>
        $"{other.FriendId} {other.Name} {other.Avatar} {other.Border}, online {other.Online}, level {other.PlatformLevel}, "
        + $"power {other.SquadRating}, clan {Json.Write(other.ClanShortInfo)}";
}
