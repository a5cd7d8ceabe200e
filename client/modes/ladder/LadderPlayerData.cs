namespace Korvo.Game.Ladder;

using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Remote;
using Korvo.Tools;

/// <summary>The player's rating, league and chests on the ladder.</summary>
public sealed class LadderPlayerData(ItemFactory itemFactory)
{
    /// <summary>The emblem of players who have no league yet.</summary>
    public const string NoLeague = "league-none";

    /// <summary>Null until the server has sent the complete record.</summary>
    ExpandedLadderAccountModel _data;
    int _secondsToUpdateChest;
    DateTimeOffset _chestUpdateTimeStamp;

    public SpecialReactiveProperty<int> Rating { get; } = new(0);

    /// <summary>
    /// The rating before the last rated battle, as the server has sent it with the result. If a new season has begun
    /// during the battle, it differs from the rating at the start of the battle.
    /// </summary>
    public int? RatingBefore { get; set; }

    /// <summary>The player's league. Null during calibration, and until the server has sent the league.</summary>
    public LadderLeague LeagueData { get; private set; }
    public string LeagueId => LeagueData?.Id ?? "";

    [Unused]
    public string LeagueName => LeagueId;

    /// <summary>The emblem of the player's league. Players without a league have a neutral emblem.</summary>
    public string Emblem => LeagueData?.Icon ?? NoLeague;
    public string LeagueTitle => LeagueData?.Name ?? "ladder.no_league";

    // ---- the chest for victories ----

    public SpecialReactiveProperty<int> ChestWinsCount { get; } = new(0);
    public SpecialReactiveProperty<int> ChestWinsTarget { get; } = new(0);
    public int ChestWinsProgress => Math.Min(ChestWinsCount.Value, ChestWinsTarget.Value);
    public float ChestWinsSliderProgress =>
        _data == null ? 0 : (float)ChestWinsProgress / _data.TargetBattleCountForChest;

    /// <summary>How many chests the player has collected today.</summary>
    public int ChestLimitsCount => _data?.RewardChestCollectedCount ?? 0;

    /// <summary>How many chests the player can collect per day.</summary>
    public int ChestLimitsTarget => _data?.RewardChestDailyLimit ?? 0;
    public bool IsChestDailyLimitsReached => ChestLimitsCount >= ChestLimitsTarget;
    public bool IsChestRewardAvailable =>
        _data != null && !IsChestDailyLimitsReached && ChestWinsCount.Value >= ChestWinsTarget.Value;

    /// <summary>The seconds until the daily limit is reset; negative after that.</summary>
    public int SecondsToUpdateChest =>
        _data == null ? 0 : _secondsToUpdateChest - (int)(TimeTools.Now - _chestUpdateTimeStamp).TotalSeconds;

    // ---- calibration ----

    public AccountLadderState CalibrationState => _data?.state ?? AccountLadderState.RANKING;
    public int CalibrationBattlePlayed => _data?.CalibrationBattlesPlayed ?? 0;
    public int CalibrationBattleNeeded => _data?.CalibrationBattlesNeeded ?? 0;
    public float CalibrationBattleProgress =>
        _data == null ? 0 : (float)CalibrationBattlePlayed / CalibrationBattleNeeded;

    public List<int> MinMaxCalibrationBattleProgress => [CalibrationBattlePlayed, CalibrationBattleNeeded];
    public List<int> MinMaxChestLimits => [ChestLimitsCount, ChestLimitsTarget];

    [Unused]
    public List<int> MinMaxChestProgress => [ChestWinsCount.Value, ChestWinsTarget.Value];

    // ---- the price of a battle ----

    public List<ItemBase> BattleCost { get; private set; } = [];

    [Unused]
    public long BattleCostCount => BattleCost.FirstOrDefault()?.ItemCount ?? 0;

    [Unused]
    public string BattleCostIcon => BattleCost.FirstOrDefault()?.ItemIcon ?? "";

    /// <param name="leagues">If null, the player's league does not change.</param>
    public void UpdateData(ExpandedLadderAccountModel record, List<LadderLeague> leagues)
    {
        _data = record;
        Rating.Value = (int)record.EloRating;
        ChestWinsCount.Value = record.CurrentBattleCountForChest;
        ChestWinsTarget.Value = record.TargetBattleCountForChest;
        _secondsToUpdateChest = (int)record.RewardChestDailyCooldown;
        _chestUpdateTimeStamp = TimeTools.Now;

        if (leagues != null)
        {
            LeagueData = leagues.Find(league => league.Id == record.TierId);
            foreach (var league in leagues)
            {
                league.EloRating = (int)record.EloRating; // For the league's own progress bar.

                // Marks the league after the player's. The leagues are new after each update of the season, so the mark
                // need not be removed.
                if (LeagueData != null && LeagueData.Id == league.PreviousTierId)
                    league.IsPreviousCurrent = true;
            }
        }

        BattleCost = ItemBase.CreateItems(itemFactory, record.Price);
    }

    [Unused]
    public void UpdateData(ShortLadderAccountModel record, List<LadderLeague> leagues)
    {
        Rating.Value = (int)record.EloRating;
        if (leagues != null)
            LeagueData = leagues.Find(league => league.Id == record.TierId);
    }

    public void UpdateData(LadderUpdateDto record)
    {
        RatingBefore = (int)record.PreviousEloRating;
        Rating.Value = (int)record.CurrentEloRating;
    }
}
