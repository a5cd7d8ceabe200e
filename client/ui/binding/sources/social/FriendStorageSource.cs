namespace Korvo.UI;

using Korvo.Social;

/// <summary>"Friends"</summary>
public sealed class FriendStorageSource(FriendsStorage friendsStorage) : DataSource<FriendsStorage>(friendsStorage);
