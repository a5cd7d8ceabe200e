namespace Korvo.Social;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>The services that all types of friends have in common.</summary>
public sealed record FriendContext(
    Player Player,
    AvatarStorage Avatars,
    UIMessenger UIMessenger,
    CacheDataController Cache,
    ClanHeraldicEntity.Factory Emblems
)
{
    public ClanHeraldicEntity CreateEmblem(ClanShortInfoDto clan) =>
        clan == null ? null : Emblems.Create(clan.Heraldic);
}
