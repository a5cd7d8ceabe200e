namespace Korvo.Game.Ladder;

using Korvo.Core.DataProvider;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>
/// The ladder, on which players fight each other: the season, the player's rating, the leaderboard, and the result of
/// the last season.
/// </summary>
[DataRoot("LadderStorage")]
public sealed class LadderStorage(
    ItemFactory itemFactory,
    PvPBattleInfo battleInfo,
    RequirementsController requirements,
    PlayerLimits limits,
    CacheDataController cache,
    LadderLeague.LadderLeagueFactory leagueFactory
)
{
    public bool IsPvPEnabled =>
        battleInfo.RatingBattleAvailable.Value && requirements.IsRequirementsCompleted(limits.PvpLimits);

    /// <summary>The background image of the arena's screens.</summary>
    public string Ground => "arena_ground";
    public LadderSeasonData LadderSeasonData { get; } = new(cache, leagueFactory);
    public LadderSeasonEndData LadderSeasonEndData { get; } = new();
    public LadderPlayerData LadderPlayerData { get; } = new(itemFactory);
    public LadderLeaderboardData LeaderboardData { get; } = new();

    /// <param name="record">Null if no reward is waiting.</param>
    public void UpdateLadderRewards(LadderRewardDto record)
    {
        LadderSeasonEndData.SetSeasonData(record);
        LadderSeasonEndData.SetRewards(ItemBase.CreateItems(itemFactory, record?.Rewards));
    }

    public void SetPlayerCurrentLeague(string leagueId) => LadderSeasonData.SetCurrentLeague(leagueId);
}
