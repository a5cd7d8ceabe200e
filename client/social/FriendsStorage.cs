/*
 * Holds the friends in a single list, which is changed in place and never replaced.
 */
namespace Korvo.Social;

using Korvo.Core.DataProvider;

/// <summary>The player's friends.</summary>
[DataRoot("Friends")]
public sealed class FriendsStorage
{
    public List<BaseFriendEntity> Friends { get; } = [];
}
