namespace Korvo.LocalServer;

/// <summary>A player's friends, open requests and blocks, oldest first. Stored for both players involved.</summary>
sealed class FriendLists
{
    public List<int> Friends = [];
    public List<int> Sent = [];
    public List<int> Received = [];
    public List<int> Blocked = [];
    public List<int> BlockedBy = [];

    /// <summary>The bots who have sent a friend request without being asked. Each bot does so only once.</summary>
    public List<int> Visitors = [];
}

static class FriendListRules
{
    public static bool HasBlocked(this Turn turn, int playerId) => turn.Account.FriendLists.Blocked.Contains(playerId);

    public static bool IsFriendOf(this Turn turn, int playerId) => turn.Account.FriendLists.Friends.Contains(playerId);

    /// <summary>Ends the friendship, friend requests and duel offers between two players, and refreshes both.</summary>
    public static void EndRelationship(Turn one, Turn other)
    {
        RemoveFromLists(one, other);
        Duels.CancelOffersBetween(one, other);
        RefreshFriends(one, other);
    }

    /// <summary>Removes two players from each other's lists of friends and friend requests.</summary>
    public static void RemoveFromLists(Turn one, Turn other)
    {
        RemovePlayer(one.Account.FriendLists, other.Account.Id);
        RemovePlayer(other.Account.FriendLists, one.Account.Id);

        static void RemovePlayer(FriendLists lists, int id)
        {
            lists.Friends.Remove(id);
            lists.Sent.Remove(id);
            lists.Received.Remove(id);
        }
    }

    public static void RefreshFriends(Turn one, Turn other)
    {
        one.Refresh(RemoteEventName.friends);
        other.Refresh(RemoteEventName.friends);
    }
}
