/*
 * Wraps one account record of the leaderboard for display and sorting. Names and numbers are read
 * from the record on access, icons go through AvatarStorage, and the league is looked up at
 * construction. LeaderboardRowFactory creates the rows through the nested Factory.
 */
namespace Korvo.Game.Ladder;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Remote;
using Korvo.Social;
using Korvo.UI;

/// <summary>A player's row on the leaderboard.</summary>
public sealed class LeaderboardRow(
    bool isPlayer,
    LadderTopAccountInfoModel data,
    AvatarStorage avatarStorage,
    LadderStorage ladderStorage,
    UIMessenger uiMessenger,
    CacheDataController cache
) : IComparable<LeaderboardRow>
{
    /// <summary>Whether this is the player's own row.</summary>
    public bool IsPlayer => isPlayer;
    public int PlayerId => data.PlayerId;
    public string Name => data.PlayerName;
    public int Place => data.Place;
    public int Rating => (int)data.EloRating;
    public int Wins => data.Wins;
    public int Loses => data.Losses;
    public string Avatar => avatarStorage.GetAvatarIcon(data.Avatar);
    public string Frame => avatarStorage.GetBorderIcon(data.Frame);
    /// <summary>
    /// Searched only once, when the row is created, so the season's leagues must be loaded before.
    /// Null if no league has the record's TierId. A later LadderSeasonData.UpdateData creates new
    /// leagues, but this row keeps the old one.
    /// </summary>
    public LadderLeague League { get; } =
        ladderStorage.LadderSeasonData.LadderLeagues.Find(league => league.Id == data.TierId);
    public List<FriendButton> TooltipButtons => [new("button.go_to_other_player_profile", OpenProfile)];

    /// <summary>
    /// Sorts by ascending place, so place 1 comes before place 2; a null row comes before a real
    /// one.
    /// </summary>
    public int CompareTo(LeaderboardRow other) => other == null ? 1 : Place.CompareTo(other.Place);

    /// <summary>
    /// Opens the profile of this row's player: closes the leaderboard, and the screen below it then shows the profile.
    /// </summary>
    void OpenProfile()
    {
        // Stored before the event is raised, so that its handlers can already read the id.
        cache.AddCacheData(UIConst.REQUESTED_PLAYER_INFO_CACHE_NAME, PlayerId);
        uiMessenger.Raise(UIEvents.UIEventsName.NEED_GO_TO_OTHER_PLAYER_PROFILE);
        GameEventMessage.SendBack();
    }

    public sealed class Factory : Factory<bool, LadderTopAccountInfoModel, LeaderboardRow>;
}

public sealed class LeaderboardRowFactory(LeaderboardRow.Factory factory)
{
    public LeaderboardRow CreateLeaderboardRow(bool isPlayer, LadderTopAccountInfoModel record) =>
        factory.Create(isPlayer, record);
}
