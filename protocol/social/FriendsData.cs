namespace Korvo.Remote;

/// <summary>The player's friends, requests and blocked players.</summary>
public sealed class FriendsData
{
    public List<FriendData> ActiveFriends, SentRequests, ReceivedRequests, BlockedFriends;
    public int ActiveFriendsLimit, SentRequestsLimit, BlockedFriendsLimit;
}

public sealed class FriendData
{
    public int FriendId;
    public string Name;
    public bool Online;
    public string Border, Avatar;
    public int SquadRating;
    public string PvpTier;
    public float PvpRating;
    public int PlatformLevel;
    public bool CanHaveDuel;
    public ClanShortInfoDto ClanShortInfo;
}
