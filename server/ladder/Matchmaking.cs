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
        turn.Require(turn.Account.Duels.RatingPvpAvailable, "error_arena_closed");
        turn.Require(turn.Account.Heroes.Exists(hero => hero.IsAvailable), "error_battle_no_heroes");
        turn.RequireCanLeaveBattle();
        turn.TryLeaveQueue();
        var price = turn.Content.Tables.Ladder.Price;
        turn.Pay(price);
        var seeker = turn.GetRecords<Seeker>()
            .Add(
                new()
                {
                    Id = $"{turn.Account.Id}",
                    Player = turn.Account.Id,
                    Rating = turn.GetStanding().Rating,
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
        if (turn.Server.Battles.FindBattle(turn.Account.Id) is { Plan.Parties.Count: > 1 } running)
            PushOpponent(
                turn,
                turn.ForPlayer(running.Plan.Parties.First(party => party.Player != turn.Account.Id).Player),
                seconds: 0
            );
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
        if (turn.FindSeeker(seeker.Rival) is { } left && left.Rival == turn.Account.Id)
            RestartSearch(turn.ForPlayer(left.Player), left);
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
        var others = turn.GetRecords<Seeker>()
            .Where(nameof(Seeker.Rival), 0)
            .Where(other =>
                other != seeker && turn.Server.Sessions.IsPlaying(other.Player) && !HasRecentlyFought(turn, other)
            );
        if (others.MinBy(other => Math.Abs(other.Rating - seeker.Rating)) is { } rival)
            MatchPlayers(turn, turn.ForPlayer(rival.Player));
        else
            turn.Schedule(turn.Now + Second * turn.Content.Tables.Ladder.SearchSeconds, MatchWithNeighbour);
    }

    /// <summary>
    /// Whether two players have fought each other recently. They are not matched again for some time, because they
    /// could agree to let each other win.
    /// </summary>
    static bool HasRecentlyFought(Turn turn, Seeker other)
    {
        var met = turn.GetStanding().Met;
        foreach (var (player, time) in met)
            if (time > turn.UnixNow || turn.UnixNow - time >= turn.Content.Tables.Ladder.SecondsApart)
                met.Remove(player);
        return met.ContainsKey(other.Player);
    }

    /// <summary>Finds a bot as the opponent if no other player was found in time.</summary>
    [TimerHandler("ladder search")]
    static void MatchWithNeighbour(Turn turn)
    {
        if (turn.FindSeeker(turn.Account.Id) is not { Rival: 0 } seeker || TryRemoveOffline(turn))
            return;
        var matched = turn.GetRecords<Seeker>()
            .GetTop(nameof(Seeker.Rival), Sessions.MaxPlayers)
            .Select(other => other.Rival)
            .ToHashSet();
        var free = turn.GetOrCreateNeighbours()
            .Where(id => turn.Server.Battles.FindBattle(id) == null && !matched.Contains(id));
        var rival = turn.FindEqualOpponent(free, seeker.Rating);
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
            .OrderBy(other => Math.Max(Math.Abs(other.GetStanding().Rating - rating) - Seeker.MaxEqualRatingGap, 0))
            .ThenBy(other => Math.Abs(other.Account.SquadPower - turn.Account.SquadPower))
            .Take(Seeker.MaxCandidates)
            .OrderBy(other => turn.GetStanding().Met.GetValueOrDefault(other.Account.Id))
            .Take(Seeker.MaxCandidates / 2)
            .OrderBy(_ => turn.Random.Next())
            .FirstOrDefault();

    static void MatchPlayers(Turn turn, Turn rival)
    {
        var starts = turn.Now + Second * turn.Content.Tables.Ladder.CountdownSeconds;
        foreach (var (one, other) in new[] { (turn, rival), (rival, turn) })
        {
            if (turn.FindSeeker(one.Account.Id) is not { } seeker)
                continue;
            seeker.Rival = other.Account.Id;
            seeker.Starts = starts;
            one.CancelTimer(MatchWithNeighbour);
            PushOpponent(one, other, turn.Content.Tables.Ladder.CountdownSeconds);
        }
        turn.Schedule(turn.Now + Second, CountDown);
    }

    /// <param name="seconds">Seconds until the battle starts.</param>
    static void PushOpponent(Turn turn, Turn rival, int seconds) =>
        turn.Push(
            RemoteEventName.battle_rating_invite_notification,
            new RatingBattleInviteNotificationDTO
            {
                EnemyId = rival.Account.Id,
                EnemyName = rival.Account.Info.Name,
                EnemyLvl = rival.Account.Info.Level,
                EnemyPower = rival.Account.SquadPower,
                EnemyRating = rival.GetStanding().Rating,
                EnemyTier = rival.GetStanding().League,
                TimeToStart = seconds,
            }
        );

    /// <summary>Sends the countdown to both players once a second. Only one of them has this timer.</summary>
    [TimerHandler("ladder countdown")]
    static void CountDown(Turn turn)
    {
        if (turn.FindSeeker(turn.Account.Id) is not { Rival: > 0 } seeker || TryRemoveOffline(turn))
            return;
        var rival = turn.ForPlayer(seeker.Rival);
        if (!rival.Account.IsBot && TryRemoveOffline(rival))
            return;
        int left = (int)Math.Round((seeker.Starts - turn.Now).TotalSeconds);
        // Schedules the next call even at zero, because the battle may not be able to start yet.
        turn.Schedule(turn.Now + Second, CountDown);
        foreach (var one in new[] { turn, rival })
            one.Push(
                RemoteEventName.battle_invite_countdown,
                new RemoteModel { Error = ServerError.OK, Body = $"{Math.Max(left, 0)}" }
            );
        if (left > 0)
            return;
        turn.CancelTimer(CountDown);
        StartBattle(turn, rival);
    }

    static void StartBattle(Turn turn, Turn rival)
    {
        var plan = turn.StartBattleAgainst(
            rival,
            BattleType.RATING_PVP,
            turn.Account.CreateUid(),
            turn.Content.Tables.Ladder.Price
        );
        foreach (var (one, other) in new[] { (turn, rival), (rival, turn) })
        {
            one.GetStanding().Battle = plan.Id;
            one.GetStanding().RivalRating = other.GetStanding().Rating;
            one.GetStanding().Met[other.Account.Id] = turn.UnixNow;
            if (turn.FindSeeker(one.Account.Id) is not { } seeker)
                continue;
            one.Account.Stake.BattleId = plan.Id;
            one.Account.Stake.Price = seeker.Price;
            turn.GetRecords<Seeker>().Remove(seeker);
        }
    }

    /// <summary>Whether the player is offline. If so, ends his search, and lets his opponent search again.</summary>
    static bool TryRemoveOffline(Turn turn)
    {
        if (turn.Server.Sessions.IsPlaying(turn.Account.Id))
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
