namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Remote;

/// <summary>A person to whom the player has sent a friend request.</summary>
public sealed class SentFriendEntity(FriendData data, FriendContext context) : BaseFriendEntity(data, context)
{
    public sealed class Factory : Factory<FriendData, SentFriendEntity>;
}
