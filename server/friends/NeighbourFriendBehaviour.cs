namespace Korvo.LocalServer;

/// <summary>
/// How neighbours (bots) become friends with a player, so that a single player has friends too. They accept his
/// requests, and now and then one sends a request. They also accept duels and offer some. The same rules apply to them
/// as to players.
/// </summary>
static class NeighbourFriendBehaviour
{
    /// <summary>A player who has received this many requests from bots gets no more of them.</summary>
    const int MaxRequests = 8;

    /// <summary>A player with this many friends gets no more requests from bots.</summary>
    const int MaxFriends = 12;

    static readonly TimeSpan FirstRequestDelay = TimeSpan.FromMinutes(2);
    static readonly TimeSpan RequestInterval = TimeSpan.FromHours(1);
    static readonly TimeSpan FirstDuelDelay = TimeSpan.FromMinutes(2);
    static readonly TimeSpan RematchDelay = TimeSpan.FromSeconds(40);

    // ---- friendship ----

    [EventHandler]
    static void OnFriendshipRequested(Turn turn, FriendshipRequested requested) =>
        ScheduleReply(turn, AcceptFriendRequest, $"{requested.By}");

    /// <summary>Accepts a player's friend request, and challenges him to a duel soon after.</summary>
    [TimerHandler("neighbour_accepts_friend")]
    static void AcceptFriendRequest(Turn turn, string playerId)
    {
        turn.ExecuteRequest(
            RemoteEventName.friends_accept,
            new FriendsClientRequestModel { FriendId = int.Parse(playerId) }
        );
        turn.Schedule(turn.Now + FirstDuelDelay, ChallengeFriend, playerId);
    }

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) => ScheduleFirstRequest(turn);

    [EventHandler]
    static void OnLevelReached(Turn turn, LevelReached reached) => ScheduleFirstRequest(turn);

    static void ScheduleFirstRequest(Turn turn)
    {
        if (turn.CanMeetNeighbours())
            turn.Schedule(turn.Now + FirstRequestDelay, SendFriendRequest);
    }

    /// <summary>Sends the player a friend request from the bot whose level is closest to his.</summary>
    [TimerHandler("neighbour_visits")]
    static void SendFriendRequest(Turn turn)
    {
        if (!turn.IsOnline())
            return; // the next sign-in sets this timer again
        var lists = turn.Account.FriendLists;
        var earlierBots = lists.Visitors; // each bot sends only one request
        if (earlierBots.Count >= MaxRequests || lists.Friends.Count >= MaxFriends)
            return;
        turn.Schedule(turn.ServerNow + RequestInterval, SendFriendRequest);
        if (lists.Received.Count > 0)
            return;

        var bot = turn.GetNeighbours()
            .Except([.. earlierBots, .. lists.Friends, .. lists.Sent, .. lists.Blocked])
            .Select(turn.ForPlayer)
            .MinBy(other => Math.Abs(other.Account.Level - turn.Account.Level));
        if (bot == null)
            return;

        earlierBots.Add(bot.Account.Id);
        bot.ExecuteRequest(RemoteEventName.friends_add, new FriendsClientRequestModel { FriendId = turn.Account.Id });
    }

    [EventHandler]
    static void ScheduleDailyRefresh(Turn turn, PlayerSignedIn signedIn) =>
        turn.Schedule(turn.Tomorrow, RefreshFriends);

    /// <summary>Refreshes the friends at midnight, because each day other bots are offline.</summary>
    [TimerHandler("neighbours_come_and_go")]
    static void RefreshFriends(Turn turn)
    {
        if (!turn.IsOnline())
            return;
        turn.Schedule(turn.Tomorrow, RefreshFriends);
        turn.Refresh(RemoteEventName.friends);
    }

    // ---- duels ----

    [EventHandler]
    static void OnDuelProposed(Turn turn, DuelProposed duel) => ScheduleReply(turn, AcceptDuel, duel.Offer);

    [TimerHandler("neighbour_accepts_duel")]
    static void AcceptDuel(Turn turn, string offerId) =>
        turn.ExecuteRequest(RemoteEventName.join_battle_duel, new DuelClientRequestModel { BattleId = offerId });

    /// <summary>If a bot loses a duel that a player has started, he soon challenges the player.</summary>
    [EventHandler]
    static void ScheduleRematch(Turn turn, BattleEnded ended)
    {
        if (!turn.Account.IsBot || ended.IsWon || ended.Result.BattleType != BattleType.DUEL)
            return;

        // The first party is always the challenger's.
        int? challengerId = turn.Server.Battles.FindCurrentBattle(turn.Account.Id)?.Plan.Parties[0].Player;
        if (challengerId != null && challengerId != turn.Account.Id)
            turn.Schedule(turn.Now + RematchDelay, ChallengeFriend, $"{challengerId}");
    }

    /// <summary>Challenges a friend. If he is offline or busy, the challenge is refused and not repeated.</summary>
    [TimerHandler("neighbour_challenges")]
    static void ChallengeFriend(Turn turn, string friendId) =>
        turn.ExecuteRequest(
            RemoteEventName.try_create_duel_battle,
            new DuelClientRequestModel { FriendId = int.Parse(friendId) }
        );

    static void ScheduleReply(Turn turn, Action<Turn, string> reply, string subject)
    {
        if (turn.Account.IsBot)
            turn.Schedule(turn.Now.AddSeconds(turn.Random.Next(3, 7)), reply, subject);
    }
}
