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

    /// <summary>Each group followed by its players, for one list that scrolls.</summary>
    public List<object> Lines => [.. FriendEntities.SelectMany(group => group.FriendLists.Prepend<object>(group))];

    public sealed class FriendCategoryFactory : Factory<string, FriendCategory>;
}

/// <summary>A group with a title inside a tab. Its list is the storage's own, not a copy.</summary>
public sealed record FriendCategoryWrapper(string WrapperId, IReadOnlyList<BaseFriendEntity> FriendLists)
{
    public string TitleKey => "friends." + WrapperId;
}
