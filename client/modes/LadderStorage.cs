namespace Korvo.Game.Ladder;

using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The ladder of players who fight each other: the player's place in it and what a finished season has brought him.</summary>
public sealed class LadderStorage(
    ItemFactory itemFactory, PvPBattleInfo battleInfo, RequirementsController requirements, PlayerLimits limits, LadderLeague.Factory leagueFactory)
{
    public bool IsPvPEnabled => battleInfo.RatingBattleAvailable.Value && requirements.IsRequirementsCompleted(limits.PvpLimits);
    public LadderPlayerData LadderPlayerData { get; } = new();
    public LadderSeasonData LadderSeasonData { get; } = new(leagueFactory);
    public LadderSeasonEndData LadderSeasonEndData { get; } = new();

    /// <summary>Null when no reward is waiting.</summary>
    public void UpdateLadderRewards(LadderRewardDto record)
    {
        LadderSeasonEndData.SetSeasonData(record);
        LadderSeasonEndData.SetRewards([.. (record?.Rewards ?? []).Select(reward => itemFactory.GetItem(reward, null)).Where(item => item != null)]);
    }
}
