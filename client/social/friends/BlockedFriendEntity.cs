namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Remote;

/// <summary>A person whom the player has blocked.</summary>
public sealed class BlockedFriendEntity(FriendData data, FriendContext context) : BaseFriendEntity(data, context)
{
    public sealed class Factory : Factory<FriendData, BlockedFriendEntity>;
}
