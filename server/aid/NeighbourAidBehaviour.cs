namespace Korvo.LocalServer;

/// <summary>
/// How neighbours (bots) take part in the aid of their clan: they fill inquiries little by little, and ask for
/// materials that a player has.
/// </summary>
static class NeighbourAidBehaviour
{
    /// <summary>The maximum number of open inquiries that bots have made in one clan.</summary>
    const int MaxOpenInquiries = 3;

    /// <summary>The maximum that a bot asks for of a material, as a fraction of the player's stock.</summary>
    const double MaxInquiryFraction = 0.2;

    /// <summary>For how many inquiries of the maximum size a bot's daily credits are enough.</summary>
    const int MinInquiriesPerDay = 3;

    static readonly TimeSpan FirstInquiryDelay = TimeSpan.FromSeconds(30);
    static readonly TimeSpan InquiryInterval = TimeSpan.FromMinutes(20);

    // ---- giving ----

    /// <summary>
    /// Schedules the first gift of a bot for a new inquiry. If the inquiry was made by another bot, the gift comes
    /// hours later, so that players can give first.
    /// </summary>
    [EventHandler]
    static void OnAidRequested(Turn turn, AidRequested requested)
    {
        bool isFromBot = turn.Account.IsBot;
        var delay = isFromBot
            ? TimeSpan.FromMinutes(turn.Random.Next(90, 240))
            : TimeSpan.FromSeconds(turn.Random.Next(20, 60));
        turn.Schedule(turn.Now + delay, GiveAid, requested.Inquiry);
    }

    /// <summary>
    /// Publishes a clan's open inquiries again when a bot joins, because a clan without bots has no scheduled gifts. A
    /// gift that is already scheduled only gets another time.
    /// </summary>
    [EventHandler]
    static void RepublishOpenInquiries(Turn turn, ClanJoined joined)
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

    // ---- asking ----

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) => ScheduleFirstInquiry(turn);

    [EventHandler]
    static void OnClanJoined(Turn turn, ClanJoined joined) => ScheduleFirstInquiry(turn);

    static void ScheduleFirstInquiry(Turn turn)
    {
        if (!turn.Account.IsBot && turn.FindClan() != null)
            turn.Schedule(turn.Now + FirstInquiryDelay, AskForAid);
    }

    /// <summary>Lets a bot ask for some of a material of which this player has plenty.</summary>
    [TimerHandler("neighbour_asks_for_aid")]
    static void AskForAid(Turn turn)
    {
        var clan = turn.FindClan();
        if (clan == null || !turn.IsOnline())
            return;
        // After a long downtime, this runs once, and not for each interval that has passed.
        turn.Schedule(turn.ServerNow + InquiryInterval, AskForAid);

        var openInquiries = turn.GetAidInquiries(clan.Id)
            .FindAll(inquiry => turn.ForPlayer(inquiry.Player).Account.IsBot);
        var askers = turn.GetClanMembers()
            .Where(member =>
                member.Account.IsBot && !openInquiries.Exists(inquiry => inquiry.Player == member.Account.Id)
            )
            .ToList();
        var materials = turn
            .Config.GetRequestableItems(maxLevel: 1)
            .Where(offer => offer.Type == ItemType.COIN && GetMaxFromStock(offer) >= 1)
            .ToList();
        if (openInquiries.Count >= MaxOpenInquiries || askers.Count == 0 || materials.Count == 0)
            return;

        var asker = turn.PickRandom(askers);
        var material = turn.PickRandom(materials);
        long credits = turn.Content.Tables.Aid.CreditsForLevel * asker.Account.Level;
        long maxFromCredits = Math.Max(credits / material.Cost / MinInquiriesPerDay, 1);
        long maxCount = Math.Clamp((long)GetMaxFromStock(material), 1, maxFromCredits);
        long count = turn.Random.NextInt64(1, maxCount + 1);
        asker.ExecuteRequest(
            RemoteEventName.inquire_aid,
            new AddAidRequest { Request = material.Type.Of(material.Id, count) }
        );

        double GetMaxFromStock(AidOffer offer) => turn.Account.CountItems(offer.Id) * MaxInquiryFraction;
    }
}
