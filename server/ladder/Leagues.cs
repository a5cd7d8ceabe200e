namespace Korvo.LocalServer;

using Korvo.Game.Ladder;

/// <summary>Updates the ratings and leagues of the players after rated battles.</summary>
static class Leagues
{
    const double LowestRating = 100;

    public static League? League(this Turn turn, string? id) =>
        turn.Content.Rules.Ladder.Leagues.Find(league => league.Tier.TierId == id);

    /// <summary>The player's league. If he has none yet, returns the one for his current rating.</summary>
    public static League LeagueFor(this Turn turn, Standing standing) =>
        turn.League(standing.League)
        ?? turn.Content.Rules.Ladder.Leagues.First(league =>
            league.Tier.NextTierId == null || standing.Rating < league.Tier.PromotionElo
        );

    public static int BattlesToFindLeague(this Turn turn, Standing standing) =>
        standing.State == AccountLadderState.RERANKING
            ? turn.Content.Rules.Ladder.ReturnBattles
            : turn.Content.Rules.Ladder.CalibrationBattles;

    /// <summary>Returns the rating after a battle. An unexpected result changes it more than an expected one.</summary>
    public static double RatingAfter(double rating, double rival, bool isWon, double swing) =>
        Math.Max(rating + swing * ((isWon ? 1 : 0) - 1 / (1 + Math.Pow(10, (rival - rating) / 400))), LowestRating);

    [EventHandler]
    static void Rate(Turn turn, BattleEnded ended)
    {
        var standing = turn.Standing();
        if (ended.Result.BattleType != BattleType.RATING_PVP || standing.Battle != ended.Result.BattleId)
            return;
        standing.Battle = null;
        string? league = standing.League;

        var ladder = turn.Content.Rules.Ladder;
        var before = standing.Rating;
        var isPlaying = standing.State == AccountLadderState.PLAYING;
        standing.Rating = RatingAfter(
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
            ended.Result.Reward = turn.Grant(turn.LeagueFor(standing).Tier.guaranteedBattleReward);
        if (isPlaying)
        {
            if (ended.IsWon)
                standing.ChestWins++;
            ChangeLeague(turn, standing);
        }
        else
            Calibrate(turn, standing);
        TakePlace(turn, standing);
        turn.Announce(new RatedBattleFought(ended.IsWon, league));
    }

    static void Calibrate(Turn turn, Standing standing)
    {
        standing.CalibrationBattles++;
        if (standing.CalibrationBattles < turn.BattlesToFindLeague(standing))
            return;
        standing.State = AccountLadderState.PLAYING;
        standing.BestLeague = turn.LeagueFor(standing).Tier.TierId;
        standing.League = standing.BestLeague;
        turn.Push(
            RemoteEventName.ladder_calibration_end,
            new CalibrationEndDto { CurrentEloRating = standing.Rating, CurrentTierId = standing.League }
        );
    }

    static void ChangeLeague(Turn turn, Standing standing)
    {
        var past = turn.LeagueFor(standing);
        var league = past;
        while (standing.Rating >= league.Tier.PromotionElo && turn.League(league.Tier.NextTierId) is { } higher)
            league = higher;
        while (standing.Rating < league.Tier.DemotionElo && turn.League(league.Tier.PreviousTierId) is { } lower)
            league = lower;
        if (league == past)
            return;

        var all = turn.Content.Rules.Ladder.Leagues;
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

    /// <summary>Creates or updates the ladder entry of a player or neighbour who has a league.</summary>
    internal static void TakePlace(this Turn turn, Standing standing)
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
