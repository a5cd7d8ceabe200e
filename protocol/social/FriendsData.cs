namespace Korvo.Remote;

/// <summary>The player's friends, requests and blocked players.</summary>
public sealed class FriendsData
{
    public List<FriendData> ActiveFriends;
    public List<FriendData> SentRequests;
    public List<FriendData> ReceivedRequests;
    public List<FriendData> BlockedFriends;

    /// <summary>Friends whose data has changed. The other lists are then null, and the client keeps its own.</summary>
    public List<FriendData> ChangedFriends;
    public int ActiveFriendsLimit;
    public int SentRequestsLimit;
    public int BlockedFriendsLimit;
}
