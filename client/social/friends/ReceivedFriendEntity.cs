namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Remote;

/// <summary>Somebody who would like to be the player's friend.</summary>
public sealed class ReceivedFriendEntity(FriendData data, FriendContext context) : BaseFriendEntity(data, context)
{
    public sealed class Factory : Factory<FriendData, ReceivedFriendEntity>;
}
