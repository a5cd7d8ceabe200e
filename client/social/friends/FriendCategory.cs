namespace Korvo.Social;

using Korvo.Engine;
using Korvo.Game.Player.Categories;
using Korvo.Protocol;

/// <summary>A tab of the friends screen, with its groups of players.</summary>
public sealed class FriendCategory(string id, DynamicConfig dynamicConfig) : CategoryItem(id, dynamicConfig)
{
    public List<FriendCategoryWrapper> FriendEntities = [];

    public IEnumerable<BaseFriendEntity> Players => FriendEntities.SelectMany(group => group.FriendLists);

    public bool IsEmpty => FriendEntities.Count == 0;

    /// <summary>All groups and players in one list. Each group is followed by its players.</summary>
    public List<object> Lines => [.. FriendEntities.SelectMany(group => group.FriendLists.Prepend<object>(group))];

    public sealed class FriendCategoryFactory : Factory<string, FriendCategory>;
}

/// <summary>
/// A titled group in a tab. Its list is the same object as in <see cref="FriendsStorage"/>, not a copy.
/// </summary>
public sealed record FriendCategoryWrapper(string WrapperId, IReadOnlyList<BaseFriendEntity> FriendLists)
{
    public string TitleKey => "friends." + WrapperId;
}
