namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Remote;

/// <summary>Somebody whom the player has asked for his friendship.</summary>
public sealed class SentFriendEntity(FriendData data, FriendContext context) : BaseFriendEntity(data, context)
{
    public sealed class Factory : Factory<FriendData, SentFriendEntity>;
}
