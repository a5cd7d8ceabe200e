namespace Korvo.LocalServer;

/// <summary>Duels without rewards between friends or clan members. An offer expires after a short time.</summary>
static class Duels
{
    /// <summary>Whether the arena is open to both players. For neighbours, it always is.</summary>
    public static bool CanDuel(this Turn turn, Turn other) => HasArena(turn) && HasArena(other);

    static bool HasArena(Turn turn) => turn.Account.IsBot || turn.Account.Duels.RatingPvpAvailable;

    static bool Knows(this Turn turn, int player) => turn.IsFriendOf(player) || turn.Clan()?.Member(player) != null;

    /// <summary>Challenges a player to a duel. It starts at once if he has already challenged this player.</summary>
    [Request(RemoteEventName.try_create_duel_battle, ReachesOthers = true)]
    static void Propose(Turn turn, DuelClientRequestModel request)
    {
        turn.Require(request.FriendId != turn.Account.Id && turn.Knows(request.FriendId), "error_duel_strangers");
        var rival = turn.ForPlayer(request.FriendId);
        turn.Require(!rival.HasBlocked(turn.Account.Id), "error_duel_unwilling");
        turn.Require(turn.CanDuel(rival), "error_duel_arena_closed");
        RequireFree(turn, rival);
        if (Between(rival, turn) is { } his)
        {
            turn.Push(RemoteEventName.create_battle_duel, Confirm(his, rival, turn.Now));
            Begin(rival, turn, his);
            return;
        }
        turn.Require(
            turn.GetRecords<DuelOffer>().Where(nameof(DuelOffer.From), turn.Account.Id).Count == 0,
            "error_duel_waits"
        );

        var ends = turn.Now.AddSeconds(turn.Content.Rules.Friends.SecondsToAnswerDuel);
        var offer = turn.GetRecords<DuelOffer>()
            .Add(
                new()
                {
                    Id = turn.Account.NewUid(),
                    From = turn.Account.Id,
                    To = rival.Account.Id,
                }
            );
        turn.Schedule(ends, Lapse, offer.Id);
        turn.Push(RemoteEventName.create_duel_battle, Confirm(offer, rival, ends));
        rival.Push(
            RemoteEventName.duel_battle_invite_notification,
            new DuelInviteNotification
            {
                BattleId = offer.Id,
                EndOfWaiting = ends.ToUnixTimeSeconds(),
                PlayerId = offer.To,
                FriendId = offer.From,
                FriendName = turn.Account.Info.Name,
                FriendLvl = turn.Account.Level,
            }
        );
        rival.Announce(new DuelProposed(offer.Id, offer.From));
    }

    static DuelBattleCallbackModel Confirm(DuelOffer offer, Turn rival, DateTimeOffset ends) =>
        new()
        {
            Error = ServerError.OK,
            BattleId = offer.Id,
            EndOfWaiting = ends.ToUnixTimeSeconds(),
            FriendId = rival.Account.Id,
        };

    [Request(RemoteEventName.join_battle_duel, ReachesOthers = true)]
    static void Accept(Turn turn, DuelClientRequestModel request)
    {
        var offer = turn.GetRecords<DuelOffer>().Find(request.BattleId);
        turn.Require(offer?.To == turn.Account.Id && turn.Knows(offer.From), "error_duel_over");
        var challenger = turn.ForPlayer(offer.From);
        RequireFree(turn, challenger);
        Begin(challenger, turn, offer);
    }

    /// <summary>
    /// Cancels a duel offer that the player has made or received, or all of them if the request names none. A running
    /// duel continues.
    /// </summary>
    [Request(RemoteEventName.try_cancel_battle_duel, ReachesOthers = true)]
    static void Cancel(Turn turn, DuelClientRequestModel request)
    {
        foreach (var offer in OffersOf(turn))
            if (request.BattleId == null || request.BattleId == offer.Id)
                Drop(turn, offer);
    }

    [TimerHandler("duel_lapses")]
    static void Lapse(Turn turn, string id)
    {
        if (turn.GetRecords<DuelOffer>().Find(id) is { } offer)
            Drop(turn, offer);
    }

    /// <summary>Cancels the offers of a player who goes offline, so that nobody waits for him.</summary>
    [EventHandler]
    static void Part(Turn turn, PlayerLeft departed) => DropAll(turn);

    [EventHandler]
    static void Part(Turn turn, AccountDeleted deleted) => DropAll(turn);

    /// <summary>Cancels the player's offers to and from members of his former clan, unless they are friends.</summary>
    [EventHandler]
    static void Part(Turn turn, ClanLeft left)
    {
        foreach (var offer in OffersOf(turn))
            if (!turn.Knows(offer.From == turn.Account.Id ? offer.To : offer.From))
                Drop(turn, offer);
    }

    static void DropAll(Turn turn) => OffersOf(turn).ForEach(offer => Drop(turn, offer));

    static void RequireFree(Turn turn, Turn rival)
    {
        turn.Require(rival.IsAround(), "error_duel_away");
        turn.Require(!IsFighting(turn) && !IsFighting(rival), "error_duel_busy");
    }

    static bool IsFighting(Turn turn) =>
        turn.Server.Battles.Of(turn.Account.Id) != null || turn.Account.IsBot && turn.IsPromised();

    /// <summary>Starts a duel. Cancels all other offers of both players, and their search for a rated battle.</summary>
    static void Begin(Turn challenger, Turn rival, DuelOffer offer)
    {
        challenger.GetRecords<DuelOffer>().Remove(offer);
        foreach (var one in new[] { challenger, rival })
        {
            DropAll(one);
            one.LeaveQueue();
        }
        challenger.BeginBattleAgainst(rival, BattleType.DUEL, offer.Id);
    }

    /// <summary>Called when two players end their relationship.</summary>
    public static void CallOff(Turn one, Turn other)
    {
        if (Between(one, other) is { } offer)
            Drop(one, offer);
        if (Between(other, one) is { } answer)
            Drop(other, answer);
    }

    static void Drop(Turn turn, DuelOffer offer)
    {
        turn.GetRecords<DuelOffer>().Remove(offer);
        turn.ForPlayer(offer.From).CancelTimer(Lapse, offer.Id);
        foreach (int player in new[] { offer.From, offer.To })
            turn.ForPlayer(player)
                .Push(
                    RemoteEventName.cancel_battle_duel,
                    new CancelDuelBattleResponse { BattleId = offer.Id, PlayerId = turn.Account.Id }
                );
    }

    static DuelOffer? Between(Turn from, Turn to) =>
        OffersOf(from).Find(offer => offer.From == from.Account.Id && offer.To == to.Account.Id);

    static List<DuelOffer> OffersOf(Turn turn) =>
        [
            .. turn.GetRecords<DuelOffer>().Where(nameof(DuelOffer.From), turn.Account.Id),
            .. turn.GetRecords<DuelOffer>().Where(nameof(DuelOffer.To), turn.Account.Id),
        ];
}

/// <summary>A duel that was offered and not answered yet. Its id becomes the id of the battle.</summary>
public sealed class DuelOffer : SharedRecord
{
    [Indexed]
    public int From,
        To;
}

/// <summary>Another player has challenged this one to a duel.</summary>
public sealed record DuelProposed(string Offer, int By) : DomainEvent;
