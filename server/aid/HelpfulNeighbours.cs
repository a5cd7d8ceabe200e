namespace Korvo.LocalServer;

/// <summary>
/// What neighbours do for their clan: they give what a player has asked for, little by little, and ask for things that
/// he has.
/// </summary>
static class HelpfulNeighbours
{
    /// <summary>How many requests of neighbours wait at a time.</summary>
    const int MostWishes = 3;

    /// <summary>Neighbours never ask for a larger share than this of what a player has.</summary>
    const double ModestShare = 0.2;

    static readonly TimeSpan FirstWish = TimeSpan.FromSeconds(30);
    static readonly TimeSpan BetweenWishes = TimeSpan.FromMinutes(20);

    // ---- giving ----

    /// <summary>
    /// Neighbours help whoever asks. If that is another neighbour they take their time, so that players can be the
    /// first.
    /// </summary>
    [Hears]
    static void Notice(Turn turn, AidAsked asked) =>
        turn.At(
            turn.Now
                + (
                    turn.Account.IsStandIn
                        ? TimeSpan.FromMinutes(turn.Random.Next(90, 240))
                        : TimeSpan.FromSeconds(turn.Random.Next(20, 60))
                ),
            Help,
            asked.Inquiry
        );

    /// <summary>A newcomer also sees what was asked for before he came.</summary>
    [Hears]
    static void LookAround(Turn turn, ClanJoined joined)
    {
        if (turn.Account.IsStandIn)
            foreach (var inquiry in turn.InquiriesOf(joined.Clan))
                turn.With(inquiry.Player).Announce(new AidAsked(inquiry.Id));
    }

    [Due("neighbour_gives_aid")]
    static void Help(Turn turn, string id)
    {
        if (turn.All<AidInquiry>().Find(id) is not { Needed: > 0 } inquiry || turn.Clan() == null)
            return;
        var helpers = turn.Clanmates()
            .Where(member => member.Account.IsStandIn && member.Account.Id != turn.Account.Id)
            .ToList();
        if (helpers.Count == 0)
            return;
        turn.At(turn.Now.AddSeconds(turn.Random.Next(120, 600)), Help, id);
        int count = turn.Random.Next(1, Math.Max(inquiry.Needed / 2, 1) + 1);
        var helper = turn.Pick(helpers);
        var gift = helper.GrantBeyondLimits(inquiry.Item.WithValue(count));
        helper.Ask(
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

    [Hears]
    static void Collect(Turn turn, AidReceived received)
    {
        if (turn.Account.IsStandIn)
            turn.Ask(
                RemoteEventName.collect_aid_inquiry,
                new AidInquiryCollectRequestModel { Inquiries = [received.Inquiry] }
            );
    }

    // ---- asking ----

    [Hears]
    static void Expect(Turn turn, Arrived arrived) => Expect(turn);

    [Hears]
    static void Expect(Turn turn, ClanJoined joined) => Expect(turn);

    static void Expect(Turn turn)
    {
        if (!turn.Account.IsStandIn && turn.Clan() != null)
            turn.At(turn.Now + FirstWish, Wish);
    }

    /// <summary>A neighbour asks the clan for some of a material of which this player has plenty.</summary>
    [Due("neighbour_asks_for_aid")]
    static void Wish(Turn turn)
    {
        if (!turn.IsAround() || turn.Clan() is not { } clan)
            return;
        turn.At(turn.Present + BetweenWishes, Wish);
        var open = turn.InquiriesOf(clan.Id).FindAll(inquiry => turn.With(inquiry.Player).Account.IsStandIn);
        var askers = turn.Clanmates()
            .Where(member => member.Account.IsStandIn && !open.Exists(inquiry => inquiry.Player == member.Account.Id))
            .ToList();
        var wares = turn
            .Config.Requestable(1)
            .Where(offer => offer.Type == ItemType.COIN && turn.Account.Count(offer.Id) * ModestShare >= 1)
            .ToList();
        if (open.Count >= MostWishes || askers.Count == 0 || wares.Count == 0)
            return;
        var asker = turn.Pick(askers);
        var ware = turn.Pick(wares);
        long affordable = turn.Content.Rules.Aid.CreditsForLevel * asker.Account.Level / ware.Cost;
        long most = Math.Clamp((long)(turn.Account.Count(ware.Id) * ModestShare), 1, Math.Max(affordable / 3, 1));
        asker.Ask(
            RemoteEventName.inquire_aid,
            new AddAidRequest { Request = ware.Type.Of(ware.Id, turn.Random.NextInt64(1, most + 1)) }
        );
    }
}
