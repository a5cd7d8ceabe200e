namespace Korvo.Remote;

/// <summary>The player's friends, requests and blocked players.</summary>
public sealed class FriendsData
{
    public List<FriendData> ActiveFriends,
        SentRequests,
        ReceivedRequests,
        BlockedFriends;
    public int ActiveFriendsLimit,
        SentRequestsLimit,
        BlockedFriendsLimit;
}
