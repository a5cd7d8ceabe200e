/*
 * Maps each list type to the entity class whose buttons and clan label suit it. FriendsStorage
 * calls it only for players who are not yet in the list, and updates the existing objects
 * otherwise.
 */
namespace Korvo.Social;

using Korvo.Logging;
using Korvo.Remote;
using static Korvo.Const.FriendsConst;

/// <summary>Creates the object for a player, depending on the list that contains him.</summary>
public sealed class FriendsFactory(
    ActiveFriendEntity.Factory active,
    SentFriendEntity.Factory sent,
    ReceivedFriendEntity.Factory received,
    BlockedFriendEntity.Factory blocked,
    SearchedFriendEntity.Factory searched
)
{
    public BaseFriendEntity Create(FriendType friendType, FriendData data)
    {
        switch (friendType)
        {
            case FriendType.Active:
                return active.Create(data);
            case FriendType.Sent:
                return sent.Create(data);
            case FriendType.Received:
                return received.Create(data);
            case FriendType.Blocked:
                return blocked.Create(data);
            // Also used when a friend is removed while he is among the search results: his last
            // data then gets a new object of this type.
            case FriendType.Searched:
                return searched.Create(data);
        }
        VantorLog.LogError(LogCategory.PLAYER_STATE, $"Unknown friends list {friendType}");
        return null;
    }
}
