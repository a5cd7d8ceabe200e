/*
 * Compares friends, open requests in both directions and blocked players. The client's four lists
 * are first packed into the same FriendsData that the server's FriendRequests.Show returns, so a
 * single Tell words both sides. Agreement then compares the sentences as sets, which makes the
 * order within a list irrelevant.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Who is around the player, and how they are shown.</summary>
sealed class FriendAgreement : IAgreement
{
    public IEnumerable<string> Known(Player player) => [];

    public IEnumerable<string> Real(Account account) => [];

    public IEnumerable<string> Known(Pair pair)
    {
        var storage = pair.Get<FriendsStorage>();
        return Tell(
            new()
            {
                ActiveFriends = Records(storage.Friends),
                SentRequests = Records(storage.SentRequests),
                ReceivedRequests = Records(storage.ReceivedRequests),
                BlockedFriends = Records(storage.BlockedFriends),
            }
        );

        // Unwraps each entity to the record it holds, the type that Tell reads.
        static List<FriendData> Records(List<BaseFriendEntity> players) => players.ConvertAll(other => other.Data);
    }

    public IEnumerable<string> Real(Turn turn) => Tell(FriendRequests.Show(turn));

    /// <summary>
    /// The opening words keep the lists apart: the same player as friend on one side and as request
    /// on the other is a difference. Of a blocked player only the id is compared.
    /// </summary>
    static IEnumerable<string> Tell(FriendsData around) =>
        [
            .. around.ActiveFriends.Select(other => $"friend {Show(other)}"),
            .. around.SentRequests.Select(other => $"request to {Show(other)}"),
            .. around.ReceivedRequests.Select(other => $"request from {Show(other)}"),
            .. around.BlockedFriends.Select(other => $"blocked player {other.FriendId}"),
        ];

    /// <summary>
    /// The clan is written as JSON so that its content is compared.
    /// </summary>
    static string Show(FriendData other) =>
        $"{other.FriendId} {other.Name} {other.Avatar} {other.Border}, here {other.Online}, level {other.PlatformLevel}, "
        + $"power {other.SquadRating}, clan {Json.Write(other.ClanShortInfo)}";
}
