/*
 * Turns the result of a rated battle into a new rating, a reward and possibly another league.
 * OnBattleEnded relies on the battle id and the rival's rating that Matchmaking stored in the
 * standing when the battle started. It updates the rating first, then either counts a calibration
 * battle or moves the player between leagues, and at last copies the outcome to the shared ladder
 * entry. The league table must be sorted from the lowest league to the highest, because GetLeague
 * and UpdateLeague depend on its order.
 */
namespace Korvo.LocalServer;

using Korvo.Game.Ladder;

/// <summary>Updates the ratings and leagues of the players after rated battles.</summary>
static class Leagues
{
    const double MinRating = 100;

    /// <summary>
    /// Null means that there is no such league. UpdateLeague uses this to stop at the highest and
    /// lowest league, whose neighbour is not found.
    /// </summary>
    public static League? FindLeague(this Turn turn, string? id) =>
        turn.Content.Tables.Ladder.Leagues.Find(league => league.Tier.TierId == id);

    /// <summary>The player's league. If he has none yet, returns the league for his current rating.</summary>
    public static League GetLeague(this Turn turn, Standing standing) =>
        turn.FindLeague(standing.League)
        ?? turn.Content.Tables.Ladder.Leagues.First(league =>
            league.Tier.NextTierId == null || standing.Rating < league.Tier.PromotionElo
        );

    /// <summary>
    /// Used both for the number that the client shows and for the end of the calibration, so the
    /// two agree.
    /// </summary>
    public static int GetCalibrationBattlesNeeded(this Turn turn, Standing standing) =>
        standing.State == AccountLadderState.RERANKING
            ? turn.Content.Tables.Ladder.ReturnBattles
            : turn.Content.Tables.Ladder.CalibrationBattles;

    /// <summary>Returns the rating after a battle. An unexpected result changes it more than an expected one.</summary>
    public static double CalculateRating(double rating, double rivalRating, bool isWon, double maxChange)
    {
        // Equal ratings give 0.5. Against a rival rated 400 higher it is 1/11, so with a maximum
        // change of 32 a win brings about 29 points, and a loss costs about 3.
        double winProbability = 1 / (1 + Math.Pow(10, (rivalRating - rating) / 400));
        int result = isWon ? 1 : 0;
        return Math.Max(rating + maxChange * (result - winProbability), MinRating);
    }

    [EventHandler]
    static void OnBattleEnded(Turn turn, BattleEnded ended)
    {
        var standing = turn.GetUpdatedStanding();
        // The id also protects against counting a battle twice, since it is cleared right after
        // this check.
        if (ended.Result.BattleType != BattleType.RATING_PVP || standing.Battle != ended.Result.BattleId)
            return;

        standing.Battle = null;
        // Both values are kept from before the battle counted, because the steps below can change
        // them. The battle that completes the calibration therefore still counts as a calibration
        // battle, and adds no chest win.
        string? leagueOfBattle = standing.League;
        bool isCalibrated = standing.State == AccountLadderState.PLAYING;

        var ladder = turn.Content.Tables.Ladder;
        UpdateRating(turn, standing, ended.IsWon, maxChange: isCalibrated ? ladder.Swing : ladder.FirstSwing);
        // Before the league changes, because the reward is that of the league in which the battle was fought.
        if (ended.IsWon)
            ended.Result.Reward = turn.Grant(turn.GetLeague(standing).Tier.guaranteedBattleReward);

        if (isCalibrated)
        {
            if (ended.IsWon)
                standing.ChestWins++;
            UpdateLeague(turn, standing);
        }
        else
            AdvanceCalibration(turn, standing);

        // Comes after the league change, so that the lists show the new league together with the
        // new rating.
        UpdateLadderPlace(turn, standing);
        turn.Publish(new RatedBattleFought(ended.IsWon, leagueOfBattle));
    }

    static void UpdateRating(Turn turn, Standing standing, bool isWon, float maxChange)
    {
        double previous = standing.Rating;
        // Uses the rival's rating from the start of the battle. His current one may already
        // include the result of this battle.
        standing.Rating = CalculateRating(previous, standing.RivalRating, isWon, maxChange);
        // Taken from the real difference, so it respects the minimum: a fall from 105 that stops
        // at 100 is stored as -5.
        standing.LastChange = standing.Rating - previous;
        standing.BestRating = Math.Max(standing.BestRating, standing.Rating);
        if (isWon)
            standing.Wins++;
        else
            standing.Losses++;

        turn.Push(
            RemoteEventName.ladder_update,
            new LadderUpdateDto { PreviousEloRating = (float)previous, CurrentEloRating = (float)standing.Rating }
        );
    }

    static void AdvanceCalibration(Turn turn, Standing standing)
    {
        standing.CalibrationBattlesPlayed++;
        if (standing.CalibrationBattlesPlayed < turn.GetCalibrationBattlesNeeded(standing))
            return;

        // Without a league, the rating decides: if the first two leagues end at 1200 and 1400, a
        // rating of 1250 leads to the second.
        string leagueForRating = turn.GetLeague(standing).Tier.TierId;
        standing.State = AccountLadderState.PLAYING;
        standing.BestLeague = leagueForRating;
        standing.League = leagueForRating;
        turn.Push(
            RemoteEventName.ladder_calibration_end,
            new CalibrationEndDto { CurrentEloRating = standing.Rating, CurrentTierId = standing.League }
        );
    }

    static void UpdateLeague(Turn turn, Standing standing)
    {
        var previous = turn.GetLeague(standing);
        var league = previous;
        // Can climb several leagues at once.
        while (standing.Rating >= league.Tier.PromotionElo && turn.FindLeague(league.Tier.NextTierId) is { } higher)
            league = higher;
        // This does not undo a promotion as long as no league's demotion limit is above the
        // promotion limit of the league below it.
        while (standing.Rating < league.Tier.DemotionElo && turn.FindLeague(league.Tier.PreviousTierId) is { } lower)
            league = lower;
        if (league == previous)
            return;

        standing.League = league.Tier.TierId;

        var leagues = turn.Content.Tables.Ladder.Leagues;
        int index = leagues.IndexOf(league);
        // Is -1 if the best league is not in the table; then any league counts as a new best.
        int bestIndex = leagues.FindIndex(best => best.Tier.TierId == standing.BestLeague);
        List<InventoryItemDto> rewards = [];
        // Each promotion reward requires a new best league, so falling and rising again pays
        // nothing. After a jump over two leagues, only the reward of the final one is granted.
        if (index > bestIndex)
        {
            standing.BestLeague = league.Tier.TierId;
            rewards = turn.Grant(league.Tier.PromotionReward).MergeStacks();
        }

        turn.Push(
            RemoteEventName.pvp_tier_update,
            new PvPRewardDto
            {
                PastTierId = previous.Tier.TierId,
                NewTierId = league.Tier.TierId,
                IsPromotion = index > leagues.IndexOf(previous),
                Rewards = rewards,
            }
        );
    }

    /// <summary>Creates or updates the ladder entry of a player or bot who has a league.</summary>
    internal static void UpdateLadderPlace(this Turn turn, Standing standing)
    {
        if (standing.League == null)
            return;
        var places = turn.GetRecords<LadderPlace>();
        // The player's id is the key, so he has at most one entry, which is created when he first
        // has a league.
        var place =
            places.Find($"{turn.Account.Id}")
            ?? places.Add(new() { Id = $"{turn.Account.Id}", Player = turn.Account.Id });
        place.Rating = standing.Rating;
        place.League = standing.League;
    }
}

/// <param name="League">The league in which the battle was fought; null during the calibration.</param>
public sealed record RatedBattleFought(bool IsWon, string? League) : DomainEvent;
