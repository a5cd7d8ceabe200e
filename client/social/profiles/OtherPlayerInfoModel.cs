namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Core.DataProvider;
using Korvo.Game.PlayerStatistics;
using Korvo.Remote;
using Korvo.Social;
using Korvo.UI;

/// <summary>The public data of the player whose profile is open.</summary>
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

    /// <summary>The clan of the player in the profile; null if this player is not in a clan.</summary>
    public SearchedClanEntity Clan { get; private set; }

    /// <summary>The name of the clan, followed by its tag.</summary>
    public string ClanName => Clan?.ClanName + Clan?.ClanAlias;
    public bool IsInClan => Clan != null;

    /// <summary>Whether the user's clan has invited the player in the profile.</summary>
    public bool IsClanRequestSent => invitations.IsInvited(Id);

    /// <summary>Whether the user leads a clan and can invite the player in the profile.</summary>
    public bool IsClanRequestPossible => invitations.CanInvite(Id, IsInClan);

    public bool IsFriend => friendsStorage.Friends.Exists(friend => friend.FriendId == Id);
    public bool IsFriendRequestSent => friendsStorage.SentRequests.Exists(asked => asked.FriendId == Id);

    /// <summary>
    /// Whether the user can send a friend request to the player in the profile. False for the user's own profile.
    /// </summary>
    public bool IsStranger => Id != player.ID && !IsFriend && !IsFriendRequestSent;

    public void SetOtherPlayerInfo(OtherPlayerStatisticsResultModel reply)
    {
        _otherPlayerData = reply;
        Clan = reply.ClanInfo is { } clan ? clanEntitiesFactory.CreateSearchedClanEntity(clan) : null;
        cache.AddCacheData(UIConst.SELECTED_CLAN_ENTITY, Clan); // The profile opens the window about this clan.
        Stats = [.. (reply.Stats ?? []).Select(statisticItemFactory.Create)];
    }
}
