namespace Korvo.Social;

using Korvo.Const;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>The services that clans, their members and requests to join have in common.</summary>
public sealed record ClanContext(
    ClansStorage Clans,
    Player Player,
    AvatarStorage Avatars,
    UIMessenger UIMessenger,
    CacheDataController Cache,
    ClanHeraldicEntity.Factory Emblems
)
{
    /// <summary>Opens a screen about another player.</summary>
    public void Open(string message, int player)
    {
        Cache.AddCacheData(UIConst.REQUESTED_PLAYER_INFO_CACHE_NAME, player);
        Raise(message);
    }

    public void Raise(string message) => UIMessenger.Raise(message);
}
