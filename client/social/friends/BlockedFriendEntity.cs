namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Remote;

/// <summary>Somebody from whom the player does not want to hear.</summary>
public sealed class BlockedFriendEntity(FriendData data, FriendContext context) : BaseFriendEntity(data, context)
{
    public sealed class Factory : Factory<FriendData, BlockedFriendEntity>;
}
