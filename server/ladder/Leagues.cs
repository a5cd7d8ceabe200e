namespace Korvo.LocalServer;

using Korvo.Game.Ladder;

/// <summary>Updates the ratings and leagues of the players after rated battles.</summary>
static class Leagues
{
    const double MinRating = 100;

    public static League? FindLeague(this Turn turn, string? id) =>
        turn.Content.Tables.Ladder.Leagues.Find(league => league.Tier.TierId == id);

    /// <summary>The player's league. If he has none yet, returns the league for his current rating.</summary>
    public static League GetLeague(this Turn turn, Standing standing) =>
        turn.FindLeague(standing.League)
        ?? turn.Content.Tables.Ladder.Leagues.First(league =>
            league.Tier.NextTierId == null || standing.Rating < league.Tier.PromotionElo
        );

    public static int GetCalibrationBattleCount(this Turn turn, Standing standing) =>
        standing.State == AccountLadderState.RERANKING
            ? turn.Content.Tables.Ladder.ReturnBattles
            : turn.Content.Tables.Ladder.CalibrationBattles;

    /// <summary>Returns the rating after a battle. An unexpected result changes it more than an expected one.</summary>
    public static double CalculateRating(double rating, double rivalRating, bool isWon, double maxChange) =>
        Math.Max(
            rating + maxChange * ((isWon ? 1 : 0) - 1 / (1 + Math.Pow(10, (rivalRating - rating) / 400))),
            MinRating
        );

    [EventHandler]
    static void OnBattleEnded(Turn turn, BattleEnded ended)
    {
        var standing = turn.GetStanding();
        if (ended.Result.BattleType != BattleType.RATING_PVP || standing.Battle != ended.Result.BattleId)
            return;
        standing.Battle = null;
        string? league = standing.League;

        var ladder = turn.Content.Tables.Ladder;
        var before = standing.Rating;
        var isPlaying = standing.State == AccountLadderState.PLAYING;
        standing.Rating = CalculateRating(
            before,
            standing.RivalRating,
            ended.IsWon,
            isPlaying ? ladder.Swing : ladder.FirstSwing
        );
        standing.LastChange = standing.Rating - before;
        standing.BestRating = Math.Max(standing.BestRating, standing.Rating);
        if (ended.IsWon)
            standing.Wins++;
        else
            standing.Losses++;
        turn.Push(
            RemoteEventName.ladder_update,
            new LadderUpdateDto { PreviousEloRating = (float)before, CurrentEloRating = (float)standing.Rating }
        );

        if (ended.IsWon)
            ended.Result.Reward = turn.Grant(turn.GetLeague(standing).Tier.guaranteedBattleReward);
        if (isPlaying)
        {
            if (ended.IsWon)
                standing.ChestWins++;
            UpdateLeague(turn, standing);
        }
        else
            AdvanceCalibration(turn, standing);
        UpdateLadderPlace(turn, standing);
        turn.Publish(new RatedBattleFought(ended.IsWon, league));
    }

    static void AdvanceCalibration(Turn turn, Standing standing)
    {
        standing.CalibrationBattles++;
        if (standing.CalibrationBattles < turn.GetCalibrationBattleCount(standing))
            return;
        standing.State = AccountLadderState.PLAYING;
        standing.BestLeague = turn.GetLeague(standing).Tier.TierId;
        standing.League = standing.BestLeague;
        turn.Push(
            RemoteEventName.ladder_calibration_end,
            new CalibrationEndDto { CurrentEloRating = standing.Rating, CurrentTierId = standing.League }
        );
    }

    static void UpdateLeague(Turn turn, Standing standing)
    {
        var past = turn.GetLeague(standing);
        var league = past;
        while (standing.Rating >= league.Tier.PromotionElo && turn.FindLeague(league.Tier.NextTierId) is { } higher)
            league = higher;
        while (standing.Rating < league.Tier.DemotionElo && turn.FindLeague(league.Tier.PreviousTierId) is { } lower)
            league = lower;
        if (league == past)
            return;

        var all = turn.Content.Tables.Ladder.Leagues;
        bool isUp = all.IndexOf(league) > all.IndexOf(past);
        bool isFirst = all.IndexOf(league) > all.FindIndex(best => best.Tier.TierId == standing.BestLeague);
        standing.League = league.Tier.TierId;
        if (isFirst)
            standing.BestLeague = league.Tier.TierId;
        turn.Push(
            RemoteEventName.pvp_tier_update,
            new PvPRewardDto
            {
                PastTierId = past.Tier.TierId,
                NewTierId = league.Tier.TierId,
                IsPromotion = isUp,
                Rewards = isFirst ? turn.Grant(league.Tier.PromotionReward).MergeStacks() : [],
            }
        );
    }

    /// <summary>Creates or updates the ladder entry of a player or bot who has a league.</summary>
    internal static void UpdateLadderPlace(this Turn turn, Standing standing)
    {
        if (standing.League == null)
            return;
        var places = turn.GetRecords<LadderPlace>();
        var place =
            places.Find($"{turn.Account.Id}")
            ?? places.Add(new() { Id = $"{turn.Account.Id}", Player = turn.Account.Id });
        place.Rating = standing.Rating;
        place.League = standing.League;
    }
}

/// <param name="League">The league in which the battle was fought; null during the calibration.</param>
public sealed record RatedBattleFought(bool IsWon, string? League) : DomainEvent;
