namespace Korvo.LocalServer;

/// <summary>
/// What the neighbours do for friendship, so that one who plays alone has friends too: they accept, now and then one
/// asks by himself, and they like to fight. Each goes by the same rules as a player.
/// </summary>
static class FriendlyNeighbours
{
    /// <summary>Neighbours no longer ask a player who has had so many of their requests.</summary>
    const int MostVisitors = 8;

    /// <summary>Neighbours no longer ask a player who has so many friends.</summary>
    const int MostFriends = 12;

    static readonly TimeSpan FirstVisit = TimeSpan.FromMinutes(2);
    static readonly TimeSpan BetweenVisits = TimeSpan.FromHours(1);
    static readonly TimeSpan Welcome = TimeSpan.FromMinutes(2);
    static readonly TimeSpan Revenge = TimeSpan.FromSeconds(40);

    // ---- friendship ----

    [Hears]
    static void Consider(Turn turn, FriendshipAsked asked) => Soon(turn, Accept, $"{asked.By}");

    /// <summary>Accepts a player's request, and soon challenges the new friend to a duel.</summary>
    [Due("neighbour_accepts_friend")]
    static void Accept(Turn turn, string asker)
    {
        turn.Ask(RemoteEventName.friends_accept, new FriendsClientRequestModel { FriendId = int.Parse(asker) });
        turn.At(turn.Now + Welcome, Challenge, asker);
    }

    [Hears]
    static void Expect(Turn turn, Arrived arrived) => Expect(turn);

    [Hears]
    static void Expect(Turn turn, LevelReached reached) => Expect(turn);

    static void Expect(Turn turn)
    {
        if (turn.IsKnownToNeighbours())
            turn.At(turn.Now + FirstVisit, Visit);
    }

    /// <summary>The next visit is that of the neighbour whose level is nearest to the player's.</summary>
    [Due("neighbour_visits")]
    static void Visit(Turn turn)
    {
        var circle = turn.Account.Circle;
        if (!turn.IsAround() || circle.Visitors.Count >= MostVisitors || circle.Friends.Count >= MostFriends)
            return;
        turn.At(turn.Present + BetweenVisits, Visit);
        if (circle.Received.Count > 0)
            return;
        var strangers = turn.Neighbours()
            .Except([.. circle.Visitors, .. circle.Friends, .. circle.Sent, .. circle.Blocked])
            .Select(turn.With);
        if (strangers.MinBy(other => Math.Abs(other.Account.Level - turn.Account.Level)) is not { } visitor)
            return;
        circle.Visitors.Add(visitor.Account.Id);
        visitor.Ask(RemoteEventName.friends_add, new FriendsClientRequestModel { FriendId = turn.Account.Id });
    }

    [Hears]
    static void AwaitNewDay(Turn turn, Arrived arrived) => turn.At(turn.Tomorrow, ComeAndGo);

    /// <summary>Each day others of them stay away.</summary>
    [Due("neighbours_come_and_go")]
    static void ComeAndGo(Turn turn)
    {
        if (!turn.IsAround())
            return;
        turn.At(turn.Tomorrow, ComeAndGo);
        turn.Refresh(RemoteEventName.friends);
    }

    // ---- duels ----

    [Hears]
    static void Answer(Turn turn, DuelProposed duel) => Soon(turn, Fight, duel.Offer);

    [Due("neighbour_accepts_duel")]
    static void Fight(Turn turn, string offer) =>
        turn.Ask(RemoteEventName.join_battle_duel, new DuelClientRequestModel { BattleId = offer });

    /// <summary>A neighbour who was challenged and has lost wants another try.</summary>
    [Hears]
    static void Resent(Turn turn, BattleEnded ended)
    {
        if (!turn.Account.IsStandIn || ended.IsWon || ended.Result.BattleType != BattleType.DUEL)
            return;
        int? challenger = turn.Server.Battles.Of(turn.Account.Id)?.Plan.Parties[0].Player;
        if (challenger != null && challenger != turn.Account.Id)
            turn.At(turn.Now + Revenge, Challenge, $"{challenger}");
    }

    /// <summary>Challenges a friend. If he is gone or busy, that is refused, and the neighbour lets it be.</summary>
    [Due("neighbour_challenges")]
    static void Challenge(Turn turn, string friend) =>
        turn.Ask(RemoteEventName.try_create_duel_battle, new DuelClientRequestModel { FriendId = int.Parse(friend) });

    static void Soon(Turn turn, Action<Turn, string> answer, string subject)
    {
        if (turn.Account.IsStandIn)
            turn.At(turn.Now.AddSeconds(turn.Random.Next(3, 7)), answer, subject);
    }
}
