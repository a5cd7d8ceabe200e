namespace Korvo.Social;

using Korvo.Const;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>What clans, their members and the requests to join consult.</summary>
public sealed record ClanContext(
    ClansStorage Clans,
    Player Player,
    AvatarStorage Avatars,
    UIMessenger UIMessenger,
    CacheDataController Cache,
    ClanHeraldicEntity.Factory Emblems
)
{
    /// <summary>Shows something of another player.</summary>
    public void Open(string message, int player)
    {
        Cache.AddCacheData(UIConst.REQUESTED_PLAYER_INFO_CACHE_NAME, player);
        Raise(message);
    }

    public void Raise(string message) => UIMessenger.Raise(message);
}
