namespace Korvo.Game.Ladder;

using Korvo.Core.DataProvider;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.UI;

/// <summary>
/// The ladder of players who fight each other: its season, the player's standing, the leaderboard, and what the last
/// season has brought.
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

    /// <summary>The picture behind the screens of the arena.</summary>
    public string Ground => "arena_ground";
    public LadderSeasonData LadderSeasonData { get; } = new(cache, leagueFactory);
    public LadderSeasonEndData LadderSeasonEndData { get; } = new();
    public LadderPlayerData LadderPlayerData { get; } = new(itemFactory);
    public LadderLeaderboardData LeaderboardData { get; } = new();

    /// <summary>Null when no reward is waiting.</summary>
    public void UpdateLadderRewards(LadderRewardDto record)
    {
        LadderSeasonEndData.SetSeasonData(record);
        LadderSeasonEndData.SetRewards(ItemBase.CreateItems(itemFactory, record?.Rewards));
    }

    public void SetPlayerCurrentLeague(string leagueId) => LadderSeasonData.SetCurrentLeague(leagueId);
}
