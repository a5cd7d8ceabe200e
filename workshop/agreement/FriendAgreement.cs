namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Social;

/// <summary>Who is around the player.</summary>
sealed class FriendAgreement : IAgreement
{
    public IEnumerable<string> Known(Player player) => [];

    public IEnumerable<string> Known(Pair pair)
    {
        var storage = pair.Get<FriendsStorage>();
        return Tell(
            Ids(storage.Friends),
            Ids(storage.SentRequests),
            Ids(storage.ReceivedRequests),
            Ids(storage.BlockedFriends)
        );

        static IEnumerable<int> Ids(List<BaseFriendEntity> players) => players.Select(other => other.FriendId);
    }

    public IEnumerable<string> Real(Account account)
    {
        var circle = account.Circle;
        return Tell(circle.Friends, circle.Sent, circle.Received, circle.Blocked);
    }

    static IEnumerable<string> Tell(
        IEnumerable<int> friends,
        IEnumerable<int> sent,
        IEnumerable<int> received,
        IEnumerable<int> blocked
    ) =>
        [
            .. friends.Select(id => $"friend {id}"),
            .. sent.Select(id => $"request to {id}"),
            .. received.Select(id => $"request from {id}"),
            .. blocked.Select(id => $"blocked player {id}"),
        ];
}
