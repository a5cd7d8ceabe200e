namespace Korvo.Game.Player;

using Korvo.Core.DataProvider;
using Korvo.Game.PlayerStatistics;
using Korvo.Remote;
using Korvo.Social;

/// <summary>The player whose profile is open, as far as anybody may see him.</summary>
[DataRoot("OtherPlayerInfoModel")]
public sealed class OtherPlayerInfoModel(AvatarStorage avatarStorage, StatisticItem.Factory statisticItemFactory, FriendsStorage friendsStorage, Player player)
{
    OtherPlayerStatisticsResultModel _otherPlayerData = new();

    public int Id => _otherPlayerData.PlayerId;
    public string Name => _otherPlayerData.Name ?? "";
    public string Avatar => avatarStorage.GetAvatarIcon(_otherPlayerData.Avatar);
    public string Border => avatarStorage.GetBorderIcon(_otherPlayerData.Border);
    public int Level => _otherPlayerData.PlatformLevel;
    public int SquadRating => _otherPlayerData.SquadRating;
    public List<StatisticItem> Stats { get; private set; } = [];

    /// <summary>His name followed by that of his clan.</summary>
    public string ClanName => $"{_otherPlayerData.ClanInfo?.Name}{_otherPlayerData.ClanInfo?.ShortName}";
    public bool IsInClan => _otherPlayerData.ClanInfo != null;

    public bool IsFriend => friendsStorage.Friends.Exists(friend => friend.FriendId == Id);
    public bool IsFriendRequestSent => friendsStorage.SentRequests.Exists(asked => asked.FriendId == Id);

    /// <summary>It is the player himself, whom nothing can be asked.</summary>
    public bool IsStranger => Id != player.ID && !IsFriend && !IsFriendRequestSent;

    public void SetOtherPlayerInfo(OtherPlayerStatisticsResultModel reply)
    {
        _otherPlayerData = reply;
        Stats = [.. (reply.Stats ?? []).Select(statisticItemFactory.Create)];
    }
}
