namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Remote;

/// <summary>A person who has sent the player a friend request.</summary>
public sealed class ReceivedFriendEntity(FriendData data, FriendContext context) : BaseFriendEntity(data, context)
{
    public sealed class Factory : Factory<FriendData, ReceivedFriendEntity>;
}
