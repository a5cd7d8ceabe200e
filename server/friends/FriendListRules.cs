namespace Korvo.LocalServer;

/// <summary>Reads and changes the lists of friends, requests and blocks of two players.</summary>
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
