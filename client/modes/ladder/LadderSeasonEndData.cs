/*
 * Keeps the last season's reward record and its item list, which LadderStorage.UpdateLadderRewards
 * sets together. With a null record, IsRewardExist is false, the texts are empty and Place is 0.
 */
namespace Korvo.Game.Ladder;

using Korvo.Game.DTO;

/// <summary>The result of the last season: the player's place, and the reward to collect.</summary>
public sealed class LadderSeasonEndData
{
    LadderRewardDto _ladderRewardDto;

    public List<ItemBase> Rewards { get; private set; } = [];
    public bool IsRewardExist => _ladderRewardDto != null;
    public string SeasonName => _ladderRewardDto?.SeasonName ?? "";

    [Unused]
    public string LeagueName => _ladderRewardDto?.TierName ?? "";
    public string LeagueIcon => _ladderRewardDto?.TierIcon ?? "";
    public int Place => _ladderRewardDto?.Place ?? 0;
    public string LadderRewardId => _ladderRewardDto?.Id ?? "";

    /// <summary>
    /// Leaves Rewards as it was, so SetRewards has to follow with the items of the same record.
    /// </summary>
    public void SetSeasonData(LadderRewardDto record) => _ladderRewardDto = record;

    public void SetRewards(List<ItemBase> rewards) => Rewards = rewards;
}
