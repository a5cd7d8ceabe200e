namespace Korvo.UI;

using Korvo.Social;

/// <summary>The data root "Friends".</summary>
public sealed class FriendStorageSource(FriendsStorage friendsStorage) : DataSource<FriendsStorage>(friendsStorage);
