namespace Korvo.LocalServer;

/// <summary>Duels without rewards between friends or clan members. An offer expires after a short time.</summary>
static class Duels
{
    /// <summary>Whether the arena is open to both players. It is always open to bots.</summary>
    public static bool CanDuel(this Turn turn, Turn other) => HasArenaAccess(turn) && HasArenaAccess(other);

    static bool HasArenaAccess(Turn turn) => turn.Account.IsBot || turn.Account.Arena.RatingPvpAvailable;

    static bool IsFriendOrClanMember(this Turn turn, int playerId) =>
        turn.IsFriendOf(playerId) || turn.FindClan()?.FindMember(playerId) != null;

    /// <summary>
    /// Challenges another player to a duel. If he has already challenged the player of this turn, the duel starts at
    /// once.
    /// </summary>
    [Request(RemoteEventName.try_create_duel_battle, ChangesOtherPlayers = true)]
    static void ProposeDuel(Turn turn, DuelClientRequestModel request)
    {
        turn.Require(request.FriendId != turn.Account.Id, "error_duel_strangers"); // He is a member of his own clan.
        turn.Require(turn.IsFriendOrClanMember(request.FriendId), "error_duel_strangers");
        var rival = turn.ForPlayer(request.FriendId);
        turn.Require(!rival.HasBlocked(turn.Account.Id), "error_duel_unwilling");
        turn.Require(turn.CanDuel(rival), "error_duel_arena_closed");
        RequireBothAvailable(turn, rival);

        var offerFromRival = FindOffer(rival, turn);
        if (offerFromRival != null)
        {
            // The client treats this event like create_duel_battle below.
            turn.Push(RemoteEventName.create_battle_duel, CreateDuelEvent(offerFromRival, rival, expiresAt: turn.Now));
            StartDuel(rival, turn, offerFromRival);
            return;
        }

        var ownOffers = turn.GetRecords<DuelOffer>().Where(nameof(DuelOffer.From), turn.Account.Id);
        turn.Require(ownOffers.Count == 0, "error_duel_waits");

        var expiresAt = turn.Now.AddSeconds(turn.Content.Tables.Friends.SecondsToAnswerDuel);
        var offer = turn.GetRecords<DuelOffer>()
            .Add(
                new()
                {
                    Id = turn.Account.CreateUid(),
                    From = turn.Account.Id,
                    To = rival.Account.Id,
                }
            );
        turn.Schedule(expiresAt, ExpireOffer, offer.Id);

        turn.Push(RemoteEventName.create_duel_battle, CreateDuelEvent(offer, rival, expiresAt));
        rival.Push(
            RemoteEventName.duel_battle_invite_notification,
            new DuelInviteNotification
            {
                BattleId = offer.Id,
                EndOfWaiting = expiresAt.ToUnixTimeSeconds(),
                PlayerId = offer.To,
                FriendId = offer.From,
                FriendName = turn.Account.Info.Name,
                FriendLvl = turn.Account.Level,
            }
        );
        rival.Publish(new DuelProposed(offer.Id, offer.From));
    }

    static DuelBattleCallbackModel CreateDuelEvent(DuelOffer offer, Turn rival, DateTimeOffset expiresAt) =>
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
        {
            if (request.BattleId == null || request.BattleId == offer.Id)
                CancelOffer(turn, offer);
        }
    }

    [TimerHandler("duel_lapses")]
    static void ExpireOffer(Turn turn, string id)
    {
        var offer = turn.GetRecords<DuelOffer>().Find(id);
        if (offer != null)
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
        {
            int otherId = offer.From == turn.Account.Id ? offer.To : offer.From;
            if (!turn.IsFriendOrClanMember(otherId))
                CancelOffer(turn, offer);
        }
    }

    static void CancelAllOffers(Turn turn) => GetOffers(turn).ForEach(offer => CancelOffer(turn, offer));

    static void RequireBothAvailable(Turn turn, Turn rival)
    {
        turn.Require(rival.IsOnline(), "error_duel_away"); // The other one has just sent the request.
        turn.Require(!IsBusy(turn) && !IsBusy(rival), "error_duel_busy");
    }

    /// <summary>
    /// Whether the player is in a battle. A bot is also busy when it is about to fight a person in a rated battle. A
    /// person is not, because the duel ends his search for a rated battle.
    /// </summary>
    static bool IsBusy(Turn turn) =>
        turn.Server.Battles.FindCurrentBattle(turn.Account.Id) != null
        || turn.Account.IsBot && turn.IsMatchedOpponent();

    /// <summary>Starts a duel. Cancels all other offers of both players, and their search for a rated battle.</summary>
    static void StartDuel(Turn challenger, Turn rival, DuelOffer offer)
    {
        RemoveOffer(challenger, offer);
        foreach (var player in new[] { challenger, rival })
        {
            CancelAllOffers(player);
            player.TryLeaveQueue();
        }
        challenger.StartBattleAgainst(rival, BattleType.DUEL, offer.Id);
    }

    /// <summary>Cancels the duel offers between two players, whose friendship or friend request has ended.</summary>
    public static void CancelOffersBetween(Turn one, Turn other)
    {
        var offer = FindOffer(one, other);
        if (offer != null)
            CancelOffer(one, offer);

        var offerFromOther = FindOffer(other, one);
        if (offerFromOther != null)
            CancelOffer(other, offerFromOther);
    }

    /// <summary>Removes an offer, and notifies both players.</summary>
    /// <param name="turn">The turn of the player who cancels the offer, or whose offer has expired.</param>
    static void CancelOffer(Turn turn, DuelOffer offer)
    {
        RemoveOffer(turn, offer);
        var notification = new CancelDuelBattleResponse { BattleId = offer.Id, PlayerId = turn.Account.Id };
        turn.ForPlayer(offer.From).Push(RemoteEventName.cancel_battle_duel, notification);
        turn.ForPlayer(offer.To).Push(RemoteEventName.cancel_battle_duel, notification);
    }

    static void RemoveOffer(Turn turn, DuelOffer offer)
    {
        turn.GetRecords<DuelOffer>().Remove(offer);
        turn.ForPlayer(offer.From).CancelTimer(ExpireOffer, offer.Id);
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
    public int From;

    [Indexed]
    public int To;
}

/// <summary>Another player has challenged this one to a duel.</summary>
public sealed record DuelProposed(string Offer, int By) : DomainEvent;
