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
