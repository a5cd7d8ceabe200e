namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Social;

/// <summary>Who is around the player, and how his friends are shown.</summary>
sealed class FriendAgreement : IAgreement
{
    public IEnumerable<string> Known(Player player) => [];

    public IEnumerable<string> Known(Pair pair)
    {
        var storage = pair.Get<FriendsStorage>();
        return Tell(
            storage.Friends.Select(friend => (friend.FriendId, friend.Name, friend.Power)),
            Ids(storage.SentRequests),
            Ids(storage.ReceivedRequests),
            Ids(storage.BlockedFriends)
        );

        static IEnumerable<int> Ids(List<BaseFriendEntity> players) => players.Select(other => other.FriendId);
    }

    public IEnumerable<string> Real(Account account) => [];

    public IEnumerable<string> Real(Turn turn)
    {
        var circle = turn.Account.Circle;
        return Tell(
            circle
                .Friends.Select(id => turn.With(id).Account)
                .Select(friend => (friend.Id, friend.Info.Name, friend.SquadPower)),
            circle.Sent,
            circle.Received,
            circle.Blocked
        );
    }

    static IEnumerable<string> Tell(
        IEnumerable<(int Id, string Name, int Power)> friends,
        IEnumerable<int> sent,
        IEnumerable<int> received,
        IEnumerable<int> blocked
    ) =>
        [
            .. friends.Select(friend => $"friend {friend}"),
            .. sent.Select(id => $"request to {id}"),
            .. received.Select(id => $"request from {id}"),
            .. blocked.Select(id => $"blocked player {id}"),
        ];
}
