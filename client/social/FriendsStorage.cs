namespace Korvo.Social;

/// <summary>The player's friends.</summary>
public sealed class FriendsStorage
{
    public List<BaseFriendEntity> Friends { get; } = [];
}
