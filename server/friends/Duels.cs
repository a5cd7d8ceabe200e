namespace Korvo.LocalServer;

/// <summary>Duels without rewards between friends or clan members. An offer expires after a short time.</summary>
static class Duels
{
    /// <summary>Whether the arena is open to both players. It is always open to bots.</summary>
    public static bool CanDuel(this Turn turn, Turn other) => HasArenaAccess(turn) && HasArenaAccess(other);

    static bool HasArenaAccess(Turn turn) => turn.Account.IsBot || turn.Account.Duels.RatingPvpAvailable;

    static bool IsFriendOrClanMember(this Turn turn, int playerId) =>
        turn.IsFriendOf(playerId) || turn.FindClan()?.FindMember(playerId) != null;

    /// <summary>
    /// Challenges another player to a duel. If he has already challenged the player of this turn, the duel starts at
    /// once.
    /// </summary>
    [Request(RemoteEventName.try_create_duel_battle, ChangesOtherPlayers = true)]
    static void ProposeDuel(Turn turn, DuelClientRequestModel request)
    {
        turn.Require(
            request.FriendId != turn.Account.Id && turn.IsFriendOrClanMember(request.FriendId),
            "error_duel_strangers"
        );
        var rival = turn.ForPlayer(request.FriendId);
        turn.Require(!rival.HasBlocked(turn.Account.Id), "error_duel_unwilling");
        turn.Require(turn.CanDuel(rival), "error_duel_arena_closed");
        RequireBothAvailable(turn, rival);
        if (FindOffer(rival, turn) is { } his)
        {
            turn.Push(RemoteEventName.create_battle_duel, CreateDuelReply(his, rival, turn.Now));
            StartDuel(rival, turn, his);
            return;
        }
        turn.Require(
            turn.GetRecords<DuelOffer>().Where(nameof(DuelOffer.From), turn.Account.Id).Count == 0,
            "error_duel_waits"
        );

        var ends = turn.Now.AddSeconds(turn.Content.Tables.Friends.SecondsToAnswerDuel);
        var offer = turn.GetRecords<DuelOffer>()
            .Add(
                new()
                {
                    Id = turn.Account.CreateUid(),
                    From = turn.Account.Id,
                    To = rival.Account.Id,
                }
            );
        turn.Schedule(ends, ExpireOffer, offer.Id);
        turn.Push(RemoteEventName.create_duel_battle, CreateDuelReply(offer, rival, ends));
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
        rival.Publish(new DuelProposed(offer.Id, offer.From));
    }

    static DuelBattleCallbackModel CreateDuelReply(DuelOffer offer, Turn rival, DateTimeOffset expiresAt) =>
        new()
        {
            Error = ServerError.OK,
            BattleId = offer.Id,
            EndOfWaiting = expiresAt.ToUnixTimeSeconds(),
            FriendId = rival.Account.Id,
        };

    [Request(RemoteEventName.join_battle_duel, ChangesOtherPlayers = true)]
    static void AcceptDuel(Turn turn, DuelClientRequestModel request)
    {
        var offer = turn.GetRecords<DuelOffer>().Find(request.BattleId);
        turn.Require(offer?.To == turn.Account.Id && turn.IsFriendOrClanMember(offer.From), "error_duel_over");
        var challenger = turn.ForPlayer(offer.From);
        RequireBothAvailable(turn, challenger);
        StartDuel(challenger, turn, offer);
    }

    /// <summary>
    /// Cancels a duel offer that the player has made or received, or all of them if the request names none. A running
    /// duel continues.
    /// </summary>
    [Request(RemoteEventName.try_cancel_battle_duel, ChangesOtherPlayers = true)]
    static void CancelDuels(Turn turn, DuelClientRequestModel request)
    {
        foreach (var offer in GetOffers(turn))
            if (request.BattleId == null || request.BattleId == offer.Id)
                CancelOffer(turn, offer);
    }

    [TimerHandler("duel_lapses")]
    static void ExpireOffer(Turn turn, string id)
    {
        if (turn.GetRecords<DuelOffer>().Find(id) is { } offer)
            CancelOffer(turn, offer);
    }

    /// <summary>Cancels the offers of a player who goes offline, so that nobody waits for him.</summary>
    [EventHandler]
    static void OnPlayerDisconnected(Turn turn, PlayerDisconnected disconnected) => CancelAllOffers(turn);

    [EventHandler]
    static void OnAccountDeleted(Turn turn, AccountDeleted deleted) => CancelAllOffers(turn);

    /// <summary>Cancels the player's offers to and from members of his former clan, unless they are friends.</summary>
    [EventHandler]
    static void OnClanLeft(Turn turn, ClanLeft left)
    {
        foreach (var offer in GetOffers(turn))
            if (!turn.IsFriendOrClanMember(offer.From == turn.Account.Id ? offer.To : offer.From))
                CancelOffer(turn, offer);
    }

    static void CancelAllOffers(Turn turn) => GetOffers(turn).ForEach(offer => CancelOffer(turn, offer));

    static void RequireBothAvailable(Turn turn, Turn rival)
    {
        turn.Require(rival.IsOnline(), "error_duel_away");
        turn.Require(!IsFighting(turn) && !IsFighting(rival), "error_duel_busy");
    }

    static bool IsFighting(Turn turn) =>
        turn.Server.Battles.FindBattle(turn.Account.Id) != null || turn.Account.IsBot && turn.IsMatchedOpponent();

    /// <summary>Starts a duel. Cancels all other offers of both players, and their search for a rated battle.</summary>
    static void StartDuel(Turn challenger, Turn rival, DuelOffer offer)
    {
        challenger.GetRecords<DuelOffer>().Remove(offer);
        foreach (var one in new[] { challenger, rival })
        {
            CancelAllOffers(one);
            one.TryLeaveQueue();
        }
        challenger.StartBattleAgainst(rival, BattleType.DUEL, offer.Id);
    }

    /// <summary>Cancels the duel offers between two players, whose friendship or friend request has ended.</summary>
    public static void CancelOffersBetween(Turn one, Turn other)
    {
        if (FindOffer(one, other) is { } offer)
            CancelOffer(one, offer);
        if (FindOffer(other, one) is { } answer)
            CancelOffer(other, answer);
    }

    static void CancelOffer(Turn turn, DuelOffer offer)
    {
        turn.GetRecords<DuelOffer>().Remove(offer);
        turn.ForPlayer(offer.From).CancelTimer(ExpireOffer, offer.Id);
        foreach (int player in new[] { offer.From, offer.To })
            turn.ForPlayer(player)
                .Push(
                    RemoteEventName.cancel_battle_duel,
                    new CancelDuelBattleResponse { BattleId = offer.Id, PlayerId = turn.Account.Id }
                );
    }

    static DuelOffer? FindOffer(Turn challenger, Turn rival) =>
        GetOffers(challenger).Find(offer => offer.From == challenger.Account.Id && offer.To == rival.Account.Id);

    static List<DuelOffer> GetOffers(Turn turn) =>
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
