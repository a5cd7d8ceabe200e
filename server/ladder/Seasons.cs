namespace Korvo.LocalServer;

using Korvo.Game.Ladder;

/// <summary>
/// Starts the seasons of the ladder at fixed dates. They begin with a new day, because clients then request their
/// standing again. If the server is not running at that time, the season ends when the server is started again.
/// </summary>
static class Seasons
{
    static readonly DateTimeOffset FirstSeasonStart = new(2026, 1, 5, 0, 0, 0, TimeSpan.Zero);

    public static Season GetSeason(this Turn turn)
    {
        var ladder = turn.Content.Tables.Ladder;
        var length = TimeSpan.FromDays(Math.Max(ladder.SeasonDays, 1));
        int number = Math.Max((int)Math.Floor((turn.Now - FirstSeasonStart) / length), 0) + 1;
        return new(
            number,
            GetSeasonName(number, ladder),
            FirstSeasonStart + length * (number - 1),
            FirstSeasonStart + length * number
        );
    }

    /// <summary>
    /// The standing of a player in the current season. If he is not in it yet, he enters it now. Bots keep their
    /// standing for ever.
    /// </summary>
    public static Standing GetUpdatedStanding(this Turn turn)
    {
        var standing = turn.Account.Standing;
        int season = turn.GetSeason().Number;
        if (standing.Season != season && !turn.Account.IsBot)
            EnterSeason(standing, season, turn.Content.Tables.Ladder);
        return standing;
    }

    /// <summary>
    /// A player who had a league keeps only a part of his rating, and must play the calibration battles again.
    /// </summary>
    static void EnterSeason(Standing standing, int season, LadderTables ladder)
    {
        bool hadLeague = standing.State == AccountLadderState.PLAYING;
        if (hadLeague)
        {
            standing.State = AccountLadderState.RERANKING;
            standing.Rating = ladder.FirstRating + (standing.Rating - ladder.FirstRating) * ladder.CarriedOver;
            standing.CalibrationBattlesPlayed = 0;
            // A full chest belongs to the league in which it was filled, even if it stays closed for several seasons.
            if (standing.ChestWins >= ladder.WinsForChest)
                standing.ChestLeague ??= standing.League;
            standing.League = null;
            standing.BestLeague = null;
        }

        standing.Season = season;
        standing.Wins = 0;
        standing.Losses = 0;
        standing.LastChange = 0;
    }

    [EventHandler]
    static void OnRealmOpened(Turn realmTurn, RealmOpened opened) =>
        realmTurn.Schedule(realmTurn.GetSeason().End, StartNewSeason); // replaces the stored timer

    /// <summary>Gives each player the reward for his league, and clears the ladder except for the bots.</summary>
    [TimerHandler("ladder season")]
    static void StartNewSeason(Turn realmTurn)
    {
        var season = realmTurn.GetSeason();
        realmTurn.Schedule(season.End, StartNewSeason);
        var places = realmTurn.GetRecords<LadderPlace>();
        foreach (var (index, place) in places.GetTop(nameof(LadderPlace.Rating), limit: int.MaxValue).Index())
        {
            var turn = realmTurn.ForPlayer(place.Player);
            if (turn.Account.IsBot)
                continue;
            places.Remove(place);

            // Not GetUpdatedStanding, which would already start the new season for him.
            var standing = turn.Account.Standing;
            // The league of the entry is missing if the tables have changed since then.
            var league = turn.FindLeague(place.League) ?? turn.GetLeague(standing);
            standing.SeasonGifts.Add(
                new()
                {
                    Id = turn.Account.CreateUid(),
                    Rewards = Json.Copy(league.SeasonGift),
                    Place = index + 1,
                    SeasonName = GetSeasonName(season.Number - 1, realmTurn.Content.Tables.Ladder),
                    TierName = league.Tier.TierName,
                    TierIcon = league.Tier.TierIcon,
                }
            );
            turn.Refresh(RemoteEventName.player);
            Arena.PushArenaState(turn);
        }
    }

    static string GetSeasonName(int season, LadderTables ladder) =>
        ladder.Seasons.Count == 0 ? "" : ladder.Seasons[season % ladder.Seasons.Count];
}

/// <param name="Name">The key of the season's name.</param>
sealed record Season(int Number, string Name, DateTimeOffset Start, DateTimeOffset End);
