namespace Korvo.LocalServer;

/// <summary>
/// Finds opponents for rated battles: another player who is also searching or, after a few seconds, a bot. Then a
/// countdown starts, during which both players can still leave.
/// </summary>
static class Matchmaking
{
    static readonly TimeSpan Second = TimeSpan.FromSeconds(1);

    [Request(RemoteEventName.try_join_battle_rating_pvp_queue, ChangesOtherPlayers = true)]
    static void JoinQueue(Turn turn, TryPvPBattleStartData request)
    {
        turn.Require(turn.Account.Arena.RatingPvpAvailable, "error_arena_closed");
        turn.Require(turn.Account.Heroes.Exists(hero => hero.IsAvailable), "error_battle_no_heroes");
        turn.RequireCanLeaveBattle();

        turn.TryLeaveQueue(); // returns the price of an earlier search
        var price = turn.Content.Tables.Ladder.Price;
        turn.Pay(price);
        var seeker = turn.GetRecords<Seeker>()
            .Add(
                new()
                {
                    Id = $"{turn.Account.Id}",
                    Player = turn.Account.Id,
                    Rating = turn.GetUpdatedStanding().Rating,
                    Price = Json.Copy(price),
                }
            );
        turn.Push(
            RemoteEventName.join_battle_rating_pvp_queue,
            new BattleQueueCallbackModel { Error = ServerError.OK, StartQueue = $"{turn.UnixNow}" }
        );
        FindOpponent(turn, seeker);
    }

    /// <summary>Cancels the player's search. It has no effect once the battle has started.</summary>
    [Request(RemoteEventName.try_leave_battle_rating_pvp_queue, ChangesOtherPlayers = true)]
    static void CancelSearch(Turn turn, SimpleStringDto request) => turn.StopSearching();

    public static void StopSearching(this Turn turn)
    {
        if (turn.TryLeaveQueue())
            turn.Push(RemoteEventName.leave_battle_rating_pvp_queue, new RemoteModel { Error = ServerError.OK });
    }

    /// <summary>
    /// Cancels the search of a player who signs in again, because his new client does not know about it. If he is in a
    /// battle against another player, the client gets the information about the opponent again.
    /// </summary>
    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn)
    {
        turn.TryLeaveQueue();
        if (turn.Server.Battles.FindCurrentBattle(turn.Account.Id) is { Plan.Parties.Count: > 1 } running)
        {
            var opponent = running.Plan.Parties.First(party => party.Player != turn.Account.Id);
            PushOpponent(turn, turn.ForPlayer(opponent.Player), secondsToStart: 0);
        }
    }

    /// <summary>Ends the player's search, if there is one, and returns its price.</summary>
    /// <remarks>If an opponent was already found, the opponent searches again.</remarks>
    public static bool TryLeaveQueue(this Turn turn)
    {
        if (turn.FindSeeker(turn.Account.Id) is not { } seeker)
            return false;

        turn.GetRecords<Seeker>().Remove(seeker);
        turn.GrantBeyondLimits(seeker.Price);
        turn.CancelTimer(MatchWithNeighbour);
        turn.CancelTimer(CountDown);

        var opponent = turn.FindSeeker(seeker.Rival);
        if (opponent != null && opponent.Rival == turn.Account.Id)
            RestartSearch(turn.ForPlayer(opponent.Player), opponent);
        return true;
    }

    static void RestartSearch(Turn turn, Seeker seeker)
    {
        seeker.Rival = 0;
        turn.CancelTimer(CountDown);
        turn.Push(RemoteEventName.reset_rating_pvp_battle_queue, new RemoteModel { Error = ServerError.OK });
        FindOpponent(turn, seeker);
    }

    /// <summary>Finds another searching player with a similar rating. If there is none, a bot is found later.</summary>
    static void FindOpponent(Turn turn, Seeker seeker)
    {
        var seekersWithoutOpponent = turn.GetRecords<Seeker>().Where(nameof(Seeker.Rival), 0);
        var rival = seekersWithoutOpponent
            .Where(other =>
                other != seeker && turn.Server.Sessions.IsConnected(other.Player) && !HasRecentlyFought(turn, other)
            )
            .MinBy(other => Math.Abs(other.Rating - seeker.Rating));

        if (rival != null)
            MatchPlayers(turn, turn.ForPlayer(rival.Player));
        else
            turn.Schedule(turn.Now + Second * turn.Content.Tables.Ladder.SearchSeconds, MatchWithNeighbour);
    }

    /// <summary>
    /// Whether two players have fought each other recently. They are not matched again for some time, because they
    /// could agree to let each other win. Also removes the player's older battles from his list.
    /// </summary>
    static bool HasRecentlyFought(Turn turn, Seeker other)
    {
        var recentOpponents = turn.GetUpdatedStanding().Met;
        foreach (var (player, time) in recentOpponents)
        {
            // After a correction of the clock, a battle of the past can have a time in the future.
            bool isInFuture = time > turn.UnixNow;
            bool isLongAgo = turn.UnixNow - time >= turn.Content.Tables.Ladder.SecondsApart;
            if (isInFuture || isLongAgo)
                recentOpponents.Remove(player);
        }
        return recentOpponents.ContainsKey(other.Player);
    }

    /// <summary>Finds a bot as the opponent if no other player was found in time.</summary>
    [TimerHandler("ladder search")]
    static void MatchWithNeighbour(Turn turn)
    {
        if (turn.FindSeeker(turn.Account.Id) is not { Rival: 0 } seeker)
            return;
        if (TryCancelOfflineSearch(turn))
            return;

        var matchedIds = turn.GetRecords<Seeker>().GetAll().Select(other => other.Rival).ToHashSet();
        var freeNeighbours = turn.GetNeighbours()
            .Where(id => turn.Server.Battles.FindCurrentBattle(id) == null && !matchedIds.Contains(id));
        var rival = turn.FindEqualOpponent(freeNeighbours, seeker.Rating);
        if (rival == null)
        {
            turn.Schedule(turn.Now + Second, MatchWithNeighbour);
            return;
        }

        // Bots never sign in, so their heroes are updated here, before the player sees their power.
        rival.UpdateHeroes();
        rival.UpdateBattleHeroLimit();
        MatchPlayers(turn, rival);
    }

    /// <summary>
    /// Picks a random bot of similar rating and strength. Of the best candidates, the half that the player has
    /// fought most recently is excluded.
    /// </summary>
    public static Turn? FindEqualOpponent(this Turn turn, IEnumerable<int> neighbours, double rating) =>
        neighbours
            .Select(turn.ForPlayer)
            .OrderBy(other =>
                Math.Max(Math.Abs(other.GetUpdatedStanding().Rating - rating) - Seeker.MaxEqualRatingGap, 0)
            )
            .ThenBy(other => Math.Abs(other.Account.SquadPower - turn.Account.SquadPower))
            .Take(Seeker.MaxCandidates)
            .OrderBy(other => turn.GetUpdatedStanding().Met.GetValueOrDefault(other.Account.Id))
            .Take(Seeker.MaxCandidates / 2)
            .OrderBy(_ => turn.Random.Next())
            .FirstOrDefault();

    static void MatchPlayers(Turn turn, Turn rival)
    {
        int countdownSeconds = turn.Content.Tables.Ladder.CountdownSeconds;
        foreach (var (player, opponent) in new[] { (turn, rival), (rival, turn) })
        {
            var seeker = turn.FindSeeker(player.Account.Id);
            if (seeker == null)
                continue; // a bot

            seeker.Rival = opponent.Account.Id;
            seeker.Starts = turn.Now + Second * countdownSeconds;
            player.CancelTimer(MatchWithNeighbour);
            PushOpponent(player, opponent, countdownSeconds);
        }

        // One timer counts down for both players.
        turn.Schedule(turn.Now + Second, CountDown);
    }

    static void PushOpponent(Turn turn, Turn rival, int secondsToStart) =>
        turn.Push(
            RemoteEventName.battle_rating_invite_notification,
            new RatingBattleInviteNotificationDTO
            {
                EnemyId = rival.Account.Id,
                EnemyName = rival.Account.Info.Name,
                EnemyLvl = rival.Account.Info.Level,
                EnemyPower = rival.Account.SquadPower,
                EnemyRating = rival.GetUpdatedStanding().Rating,
                EnemyTier = rival.GetUpdatedStanding().League,
                TimeToStart = secondsToStart,
            }
        );

    /// <summary>Sends the countdown to both players once a second. Only one of them has this timer.</summary>
    [TimerHandler("ladder countdown")]
    static void CountDown(Turn turn)
    {
        if (turn.FindSeeker(turn.Account.Id) is not { Rival: > 0 } seeker)
            return;
        if (TryCancelOfflineSearch(turn))
            return;
        var rival = turn.ForPlayer(seeker.Rival);
        if (!rival.Account.IsBot && TryCancelOfflineSearch(rival))
            return;

        // Needed even in the last second: if the battle cannot start yet, the refusal undoes everything but the next
        // run of this timer, which tries it again.
        turn.Schedule(turn.Now + Second, CountDown);

        int secondsLeft = (int)Math.Round((seeker.Starts - turn.Now).TotalSeconds);
        foreach (var player in new[] { turn, rival })
        {
            player.Push(
                RemoteEventName.battle_invite_countdown,
                new RemoteModel { Error = ServerError.OK, Body = $"{Math.Max(secondsLeft, 0)}" }
            );
        }

        if (secondsLeft <= 0)
        {
            turn.CancelTimer(CountDown); // also undone by a refusal
            StartBattle(turn, rival);
        }
    }

    static void StartBattle(Turn turn, Turn rival)
    {
        var plan = turn.StartBattleAgainst(rival, BattleType.RATING_PVP, turn.Account.CreateUid());
        foreach (var (player, opponent) in new[] { (turn, rival), (rival, turn) })
        {
            var standing = player.GetUpdatedStanding();
            standing.Battle = plan.Id;
            standing.RivalRating = opponent.GetUpdatedStanding().Rating;
            standing.Met[opponent.Account.Id] = turn.UnixNow;

            var seeker = turn.FindSeeker(player.Account.Id);
            if (seeker == null)
                continue; // a bot, who has paid nothing

            player.Account.BattleDeposit.BattleId = plan.Id;
            player.Account.BattleDeposit.Price = seeker.Price;
            turn.GetRecords<Seeker>().Remove(seeker);
        }
    }

    /// <summary>
    /// If the player is offline, ends his search and returns true. If he already had an opponent for the next battle,
    /// the opponent searches again.
    /// </summary>
    static bool TryCancelOfflineSearch(Turn turn)
    {
        if (turn.Server.Sessions.IsConnected(turn.Account.Id))
            return false;
        turn.TryLeaveQueue();
        return true;
    }

    /// <summary>Whether a searching player already has this player as his opponent.</summary>
    public static bool IsMatchedOpponent(this Turn turn) =>
        turn.GetRecords<Seeker>().Where(nameof(Seeker.Rival), turn.Account.Id).Count > 0;

    static Seeker? FindSeeker(this Turn turn, int playerId) => turn.GetRecords<Seeker>().Find($"{playerId}");
}

/// <summary>A player who searches for a rated battle.</summary>
public sealed class Seeker : SharedRecord
{
    /// <summary>The maximum difference between two ratings that are treated as equal.</summary>
    internal const double MaxEqualRatingGap = 250;

    /// <summary>How many bots are considered as opponents.</summary>
    internal const int MaxCandidates = 16;

    public int Player;
    public double Rating;

    /// <summary>
    /// What the player has paid for the search. He gets it back if no battle starts. It is not part of his
    /// <see cref="BattleDeposit"/>, because he may still be in another battle.
    /// </summary>
    public List<ShortItemDto> Price = [];

    /// <summary>The id of the opponent; 0 until one is found.</summary>
    [Indexed]
    public int Rival;
    public DateTimeOffset Starts;
}
