namespace Korvo.LocalServer;

/// <summary>
/// How neighbours (bots) take part in the aid of their clan: they fill requests little by little, and request materials
/// that a player has.
/// </summary>
static class HelpfulNeighbours
{
    /// <summary>How many requests of neighbours can be open in a clan.</summary>
    const int MostWishes = 3;

    /// <summary>The maximum that a neighbour requests of a material, as a fraction of the player's stock.</summary>
    const double ModestShare = 0.2;

    static readonly TimeSpan FirstWish = TimeSpan.FromSeconds(30);
    static readonly TimeSpan BetweenWishes = TimeSpan.FromMinutes(20);

    // ---- giving ----

    /// <summary>
    /// Schedules the first gift of a neighbour for a new request. If another neighbour has made it, the gift comes
    /// hours later, so that players can give first.
    /// </summary>
    [EventHandler]
    static void Notice(Turn turn, AidAsked asked) =>
        turn.Schedule(
            turn.Now
                + (
                    turn.Account.IsBot
                        ? TimeSpan.FromMinutes(turn.Random.Next(90, 240))
                        : TimeSpan.FromSeconds(turn.Random.Next(20, 60))
                ),
            Help,
            asked.Inquiry
        );

    /// <summary>Publishes a clan's open requests again when a neighbour joins, so that he can fill them too.</summary>
    [EventHandler]
    static void LookAround(Turn turn, ClanJoined joined)
    {
        if (turn.Account.IsBot)
            foreach (var inquiry in turn.InquiriesOf(joined.Clan))
                turn.ForPlayer(inquiry.Player).Announce(new AidAsked(inquiry.Id));
    }

    [TimerHandler("neighbour_gives_aid")]
    static void Help(Turn turn, string id)
    {
        if (turn.GetRecords<AidInquiry>().Find(id) is not { Needed: > 0 } inquiry || turn.Clan() == null)
            return;
        var helpers = turn.Clanmates()
            .Where(member => member.Account.IsBot && member.Account.Id != turn.Account.Id)
            .ToList();
        if (helpers.Count == 0)
            return;
        turn.Schedule(turn.Now.AddSeconds(turn.Random.Next(120, 600)), Help, id);
        int count = turn.Random.Next(1, Math.Max(inquiry.Needed / 2, 1) + 1);
        var helper = turn.PickRandom(helpers);
        var gift = helper.GrantBeyondLimits(inquiry.Item.WithValue(count));
        helper.ExecuteRequest(
            RemoteEventName.fill_aid_inquiry,
            new FillAidRequestModel
            {
                AidRequestId = id,
                ItemsCount = count,
                TransactionItems = [.. gift.Select(item => item.Id)],
                ItemType = inquiry.Item.Type,
                ItemsTemplateId = inquiry.Item.Id,
            }
        );
    }

    [EventHandler]
    static void Collect(Turn turn, AidReceived received)
    {
        if (turn.Account.IsBot)
            turn.ExecuteRequest(
                RemoteEventName.collect_aid_inquiry,
                new AidInquiryCollectRequestModel { Inquiries = [received.Inquiry] }
            );
    }

    // ---- requesting ----

    [EventHandler]
    static void Expect(Turn turn, PlayerArrived arrived) => Expect(turn);

    [EventHandler]
    static void Expect(Turn turn, ClanJoined joined) => Expect(turn);

    static void Expect(Turn turn)
    {
        if (!turn.Account.IsBot && turn.Clan() != null)
            turn.Schedule(turn.Now + FirstWish, Wish);
    }

    /// <summary>Lets a neighbour request some of a material of which this player has plenty.</summary>
    [TimerHandler("neighbour_asks_for_aid")]
    static void Wish(Turn turn)
    {
        if (!turn.IsAround() || turn.Clan() is not { } clan)
            return;
        turn.Schedule(turn.ServerNow + BetweenWishes, Wish);
        var open = turn.InquiriesOf(clan.Id).FindAll(inquiry => turn.ForPlayer(inquiry.Player).Account.IsBot);
        var askers = turn.Clanmates()
            .Where(member => member.Account.IsBot && !open.Exists(inquiry => inquiry.Player == member.Account.Id))
            .ToList();
        var wares = turn
            .Config.GetRequestableItems(1)
            .Where(offer => offer.Type == ItemType.COIN && turn.Account.Count(offer.Id) * ModestShare >= 1)
            .ToList();
        if (open.Count >= MostWishes || askers.Count == 0 || wares.Count == 0)
            return;
        var asker = turn.PickRandom(askers);
        var ware = turn.PickRandom(wares);
        long affordable = turn.Content.Rules.Aid.CreditsForLevel * asker.Account.Level / ware.Cost;
        long most = Math.Clamp((long)(turn.Account.Count(ware.Id) * ModestShare), 1, Math.Max(affordable / 3, 1));
        asker.ExecuteRequest(
            RemoteEventName.inquire_aid,
            new AddAidRequest { Request = ware.Type.Of(ware.Id, turn.Random.NextInt64(1, most + 1)) }
        );
    }
}
