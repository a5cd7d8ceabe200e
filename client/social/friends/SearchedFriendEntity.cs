namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Remote;

/// <summary>Somebody whom a search has found, and who is no friend yet.</summary>
public sealed class SearchedFriendEntity(FriendData data, FriendContext context, FriendsStorage storage) : BaseFriendEntity(data, context)
{
    public bool IsFriend => CheckIfFriend();
    public bool IsSentRequest => CheckIfSentRequest();
    public bool IsShowAddFriendButton => !CheckIfFriend() && !CheckIfSentRequest();

    public bool CheckIfFriend() => storage.Friends.Exists(friend => friend.FriendId == FriendId);
    public bool CheckIfSentRequest() => storage.SentRequests.Exists(asked => asked.FriendId == FriendId);

    public sealed class Factory : Factory<FriendData, SearchedFriendEntity>;
}
