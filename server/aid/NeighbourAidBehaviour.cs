namespace Korvo.LocalServer;

/// <summary>
/// How neighbours (bots) take part in the aid of their clan: they fill requests little by little, and request materials
/// that a player has.
/// </summary>
static class NeighbourAidBehaviour
{
    /// <summary>The maximum number of open requests that bots have made in one clan.</summary>
    const int MaxOpenRequests = 3;

    /// <summary>The maximum that a bot requests of a material, as a fraction of the player's stock.</summary>
    const double MaxRequestedFraction = 0.2;

    /// <summary>For how many requests of the maximum size a bot's daily credits are enough.</summary>
    const int MinRequestsPerDay = 3;

    static readonly TimeSpan FirstRequestDelay = TimeSpan.FromSeconds(30);
    static readonly TimeSpan RequestInterval = TimeSpan.FromMinutes(20);

    // ---- giving ----

    /// <summary>
    /// Schedules the first gift of a bot for a new request. If the request was made by another bot, the gift comes
    /// hours later, so that players can give first.
    /// </summary>
    [EventHandler]
    static void OnAidRequested(Turn turn, AidRequested requested)
    {
        bool isRequesterBot = turn.Account.IsBot;
        var delay = isRequesterBot
            ? TimeSpan.FromMinutes(turn.Random.Next(90, 240))
            : TimeSpan.FromSeconds(turn.Random.Next(20, 60));
        turn.Schedule(turn.Now + delay, GiveAid, requested.Inquiry);
    }

    /// <summary>
    /// Publishes a clan's open requests again when a bot joins, because a clan without bots has no scheduled gifts. A
    /// gift that is already scheduled only gets another time.
    /// </summary>
    [EventHandler]
    static void RepublishOpenRequests(Turn turn, ClanJoined joined)
    {
        if (!turn.Account.IsBot)
            return;
        foreach (var inquiry in turn.GetAidInquiries(joined.Clan))
            turn.ForPlayer(inquiry.Player).Publish(new AidRequested(inquiry.Id));
    }

    [TimerHandler("neighbour_gives_aid")]
    static void GiveAid(Turn turn, string inquiryId)
    {
        var inquiry = turn.GetRecords<AidInquiry>().Find(inquiryId);
        if (inquiry == null || inquiry.Needed == 0 || turn.FindClan() == null)
            return;
        var helpers = turn.GetClanMembers()
            .Where(member => member.Account.IsBot && member.Account.Id != turn.Account.Id)
            .ToList();
        if (helpers.Count == 0)
            return;

        turn.Schedule(turn.Now.AddSeconds(turn.Random.Next(120, 600)), GiveAid, inquiryId);
        int maxCount = Math.Max(inquiry.Needed / 2, 1);
        int count = turn.Random.Next(1, maxCount + 1);
        var helper = turn.PickRandom(helpers);
        // The bot first gets the items that it gives, because it may not have any.
        var gift = helper.GrantBeyondLimits(inquiry.Item.WithValue(count));
        helper.ExecuteRequest(
            RemoteEventName.fill_aid_inquiry,
            new FillAidRequestModel
            {
                AidRequestId = inquiryId,
                ItemsCount = count,
                TransactionItems = [.. gift.Select(item => item.Id)],
                ItemType = inquiry.Item.Type,
                ItemsTemplateId = inquiry.Item.Id,
            }
        );
    }

    [EventHandler]
    static void CollectAid(Turn turn, AidReceived received)
    {
        if (turn.Account.IsBot)
            turn.ExecuteRequest(
                RemoteEventName.collect_aid_inquiry,
                new AidInquiryCollectRequestModel { Inquiries = [received.Inquiry] }
            );
    }

    // ---- requesting ----

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) => ScheduleFirstRequest(turn);

    [EventHandler]
    static void OnClanJoined(Turn turn, ClanJoined joined) => ScheduleFirstRequest(turn);

    static void ScheduleFirstRequest(Turn turn)
    {
        if (!turn.Account.IsBot && turn.FindClan() != null)
            turn.Schedule(turn.Now + FirstRequestDelay, RequestAid);
    }

    /// <summary>Lets a bot request some of a material of which this player has plenty.</summary>
    [TimerHandler("neighbour_asks_for_aid")]
    static void RequestAid(Turn turn)
    {
        var clan = turn.FindClan();
        if (clan == null || !turn.IsOnline())
            return;
        // After a long downtime, this runs once, and not for each interval that has passed.
        turn.Schedule(turn.ServerNow + RequestInterval, RequestAid);

        var openRequests = turn.GetAidInquiries(clan.Id)
            .FindAll(inquiry => turn.ForPlayer(inquiry.Player).Account.IsBot);
        var requesters = turn.GetClanMembers()
            .Where(member =>
                member.Account.IsBot && !openRequests.Exists(inquiry => inquiry.Player == member.Account.Id)
            )
            .ToList();
        var materials = turn
            .Config.GetRequestableItems(maxLevel: 1)
            .Where(offer => offer.Type == ItemType.COIN && GetMaxFromStock(offer) >= 1)
            .ToList();
        if (openRequests.Count >= MaxOpenRequests || requesters.Count == 0 || materials.Count == 0)
            return;

        var requester = turn.PickRandom(requesters);
        var material = turn.PickRandom(materials);
        long credits = turn.Content.Tables.Aid.CreditsForLevel * requester.Account.Level;
        long maxFromCredits = Math.Max(credits / material.Cost / MinRequestsPerDay, 1);
        long maxCount = Math.Clamp((long)GetMaxFromStock(material), 1, maxFromCredits);
        long count = turn.Random.NextInt64(1, maxCount + 1);
        requester.ExecuteRequest(
            RemoteEventName.inquire_aid,
            new AddAidRequest { Request = material.Type.Of(material.Id, count) }
        );

        double GetMaxFromStock(AidOffer offer) => turn.Account.CountItems(offer.Id) * MaxRequestedFraction;
    }
}
