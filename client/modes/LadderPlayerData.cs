/*
 * Holds the last standing received from the server and derives chest and calibration progress from
 * it. A full update replaces the record and all values; a rating update changes only Rating.
 * Before the first full update there is no record, and the derived values fall back to zero or
 * false.
 */
namespace Korvo.Game.Ladder;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Remote;

/// <summary>The player's standing in the ladder.</summary>
public sealed class LadderPlayerData
{
    ExpandedLadderAccountModel _data;

    public SpecialReactiveProperty<int> Rating { get; } = new(0);
    public SpecialReactiveProperty<int> ChestWinsCount { get; } = new(0);
    public AccountLadderState State { get; set; }
    public int CalibrationBattlesPlayed { get; set; }

    public SpecialReactiveProperty<int> ChestWinsTarget { get; } = new(0);
    /// <summary>Null until it is known.</summary>
    public LadderLeague LeagueData { get; private set; }
    /// <summary>The chests that were taken today.</summary>
    public int ChestLimitsCount => _data?.RewardChestCollectedCount ?? 0;
    /// <summary>
    /// Without a record, the comparison with null is false, so no chest is offered although 0 &gt;=
    /// 0 wins would be enough.
    /// </summary>
    public bool IsChestRewardAvailable => ChestLimitsCount < _data?.RewardChestDailyLimit && ChestWinsCount.Value >= ChestWinsTarget.Value;
    /// <summary>
    /// 3 of 5 wins give 0.6, 7 of 5 give 1, and a target of 0 gives 0 instead of a division by
    /// zero.
    /// </summary>
    public float ChestWinsSliderProgress => (float)Math.Min(ChestWinsCount.Value, ChestWinsTarget.Value) / Math.Max(ChestWinsTarget.Value, 1);
    public float CalibrationBattleProgress => (float)CalibrationBattlesPlayed / Math.Max(_data?.CalibrationBattlesNeeded ?? 0, 1);

    public void UpdateData(ExpandedLadderAccountModel data, List<LadderLeague> leagues)
    {
        (_data, State, CalibrationBattlesPlayed) = (data, data.state, data.CalibrationBattlesPlayed);
        (Rating.Value, ChestWinsCount.Value, ChestWinsTarget.Value) = ((int)data.EloRating, data.CurrentBattleCountForChest, data.TargetBattleCountForChest);
        LeagueData = leagues.Find(league => league.Id == data.TierId);
    }

    public void UpdateData(LadderUpdateDto data) => Rating.Value = (int)data.CurrentEloRating;
}
