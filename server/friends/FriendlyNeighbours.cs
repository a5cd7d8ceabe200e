namespace Korvo.LocalServer;

/// <summary>
/// How neighbours (bots) become friends with a player, so that a single player has friends too. They accept his
/// requests, and now and then one sends a request. They also accept duels and offer some. The same rules apply to them
/// as to players.
/// </summary>
static class FriendlyNeighbours
{
    /// <summary>A player who has received this many requests from neighbours gets no more of them.</summary>
    const int MostVisitors = 8;

    /// <summary>A player with this many friends gets no more requests from neighbours.</summary>
    const int MostFriends = 12;

    static readonly TimeSpan FirstVisit = TimeSpan.FromMinutes(2);
    static readonly TimeSpan BetweenVisits = TimeSpan.FromHours(1);
    static readonly TimeSpan Welcome = TimeSpan.FromMinutes(2);
    static readonly TimeSpan Revenge = TimeSpan.FromSeconds(40);

    // ---- friendship ----

    [EventHandler]
    static void Consider(Turn turn, FriendshipAsked asked) => Soon(turn, Accept, $"{asked.By}");

    /// <summary>Accepts a player's friend request, and challenges him to a duel soon after.</summary>
    [TimerHandler("neighbour_accepts_friend")]
    static void Accept(Turn turn, string asker)
    {
        turn.ExecuteRequest(
            RemoteEventName.friends_accept,
            new FriendsClientRequestModel { FriendId = int.Parse(asker) }
        );
        turn.Schedule(turn.Now + Welcome, Challenge, asker);
    }

    [EventHandler]
    static void Expect(Turn turn, PlayerArrived arrived) => Expect(turn);

    [EventHandler]
    static void Expect(Turn turn, LevelReached reached) => Expect(turn);

    static void Expect(Turn turn)
    {
        if (turn.IsKnownToNeighbours())
            turn.Schedule(turn.Now + FirstVisit, Visit);
    }

    /// <summary>Sends the player a friend request from the neighbour whose level is closest to his.</summary>
    [TimerHandler("neighbour_visits")]
    static void Visit(Turn turn)
    {
        var circle = turn.Account.Circle;
        if (!turn.IsAround() || circle.Visitors.Count >= MostVisitors || circle.Friends.Count >= MostFriends)
            return;
        turn.Schedule(turn.ServerNow + BetweenVisits, Visit);
        if (circle.Received.Count > 0)
            return;
        var strangers = turn.Neighbours()
            .Except([.. circle.Visitors, .. circle.Friends, .. circle.Sent, .. circle.Blocked])
            .Select(turn.ForPlayer);
        if (strangers.MinBy(other => Math.Abs(other.Account.Level - turn.Account.Level)) is not { } visitor)
            return;
        circle.Visitors.Add(visitor.Account.Id);
        visitor.ExecuteRequest(
            RemoteEventName.friends_add,
            new FriendsClientRequestModel { FriendId = turn.Account.Id }
        );
    }

    [EventHandler]
    static void AwaitNewDay(Turn turn, PlayerArrived arrived) => turn.Schedule(turn.Tomorrow, ComeAndGo);

    /// <summary>Refreshes the friends at midnight, because each day other neighbours are offline.</summary>
    [TimerHandler("neighbours_come_and_go")]
    static void ComeAndGo(Turn turn)
    {
        if (!turn.IsAround())
            return;
        turn.Schedule(turn.Tomorrow, ComeAndGo);
        turn.Refresh(RemoteEventName.friends);
    }

    // ---- duels ----

    [EventHandler]
    static void Answer(Turn turn, DuelProposed duel) => Soon(turn, Fight, duel.Offer);

    [TimerHandler("neighbour_accepts_duel")]
    static void Fight(Turn turn, string offer) =>
        turn.ExecuteRequest(RemoteEventName.join_battle_duel, new DuelClientRequestModel { BattleId = offer });

    /// <summary>If a neighbour loses a duel that a player has started, he soon challenges the player.</summary>
    [EventHandler]
    static void Resent(Turn turn, BattleEnded ended)
    {
        if (!turn.Account.IsBot || ended.IsWon || ended.Result.BattleType != BattleType.DUEL)
            return;
        int? challenger = turn.Server.Battles.Of(turn.Account.Id)?.Plan.Parties[0].Player;
        if (challenger != null && challenger != turn.Account.Id)
            turn.Schedule(turn.Now + Revenge, Challenge, $"{challenger}");
    }

    /// <summary>Challenges a friend. If he is offline or busy, the challenge is refused and not repeated.</summary>
    [TimerHandler("neighbour_challenges")]
    static void Challenge(Turn turn, string friend) =>
        turn.ExecuteRequest(
            RemoteEventName.try_create_duel_battle,
            new DuelClientRequestModel { FriendId = int.Parse(friend) }
        );

    static void Soon(Turn turn, Action<Turn, string> answer, string subject)
    {
        if (turn.Account.IsBot)
            turn.Schedule(turn.Now.AddSeconds(turn.Random.Next(3, 7)), answer, subject);
    }
}
