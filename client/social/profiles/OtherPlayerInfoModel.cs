namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Core.DataProvider;
using Korvo.Game.PlayerStatistics;
using Korvo.Remote;
using Korvo.Social;
using Korvo.UI;

/// <summary>The player whose profile is open, as far as anybody may see him.</summary>
[DataRoot("OtherPlayerInfoModel")]
public sealed class OtherPlayerInfoModel(
    AvatarStorage avatarStorage,
    StatisticItem.Factory statisticItemFactory,
    FriendsStorage friendsStorage,
    Player player,
    ClanEntitiesFactory clanEntitiesFactory,
    ClanInvitations invitations,
    CacheDataController cache
)
{
    OtherPlayerStatisticsResultModel _otherPlayerData = new();

    public int Id => _otherPlayerData.PlayerId;
    public string Name => _otherPlayerData.Name ?? "";
    public string Avatar => avatarStorage.GetAvatarIcon(_otherPlayerData.Avatar);
    public string Border => avatarStorage.GetBorderIcon(_otherPlayerData.Border);
    public int Level => _otherPlayerData.PlatformLevel;
    public int SquadRating => _otherPlayerData.SquadRating;
    public List<StatisticItem> Stats { get; private set; } = [];

    /// <summary>The other player's clan; null without one.</summary>
    public SearchedClanEntity Clan { get; private set; }

    /// <summary>The name of his clan followed by its tag.</summary>
    public string ClanName => Clan?.ClanName + Clan?.ClanAlias;
    public bool IsInClan => Clan != null;

    /// <summary>The player's clan has invited him.</summary>
    public bool IsClanRequestSent => invitations.IsInvited(Id);

    /// <summary>The player leads a clan that can still invite him.</summary>
    public bool IsClanRequestPossible => invitations.CanInvite(Id, IsInClan);

    public bool IsFriend => friendsStorage.Friends.Exists(friend => friend.FriendId == Id);
    public bool IsFriendRequestSent => friendsStorage.SentRequests.Exists(asked => asked.FriendId == Id);

    /// <summary>Whether the player could ask him to be a friend. Nobody can ask himself.</summary>
    public bool IsStranger => Id != player.ID && !IsFriend && !IsFriendRequestSent;

    public void SetOtherPlayerInfo(OtherPlayerStatisticsResultModel reply)
    {
        _otherPlayerData = reply;
        Clan = reply.ClanInfo is { } clan ? clanEntitiesFactory.CreateSearchedClanEntity(clan) : null;
        cache.AddCacheData(UIConst.SELECTED_CLAN_ENTITY, Clan);
        Stats = [.. (reply.Stats ?? []).Select(statisticItemFactory.Create)];
    }
}
