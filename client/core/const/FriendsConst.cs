namespace Korvo.Const;

/// <summary>Constants of the friends list.</summary>
public static class FriendsConst
{
    public enum FriendType
    {
        Active = 0,
        Sent = 1,
        Received = 2,
        Blocked = 3,
        Searched = 4,
    }
}
