namespace Korvo.Remote;

/// <summary>The player's friends, requests and blocked players.</summary>
public sealed class FriendsData
{
    public List<FriendData> ActiveFriends;
    public List<FriendData> SentRequests;
    public List<FriendData> ReceivedRequests;
    public List<FriendData> BlockedFriends;

    /// <summary>Friends whose data has changed. The other lists are null then, and stay as they are.</summary>
    public List<FriendData> ChangedFriends;
    public int ActiveFriendsLimit;
    public int SentRequestsLimit;
    public int BlockedFriendsLimit;
}
