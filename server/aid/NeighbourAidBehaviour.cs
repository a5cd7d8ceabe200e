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

    static readonly TimeSpan FirstRequestDelay = TimeSpan.FromSeconds(30);
    static readonly TimeSpan RequestInterval = TimeSpan.FromMinutes(20);

    // ---- giving ----

    /// <summary>
    /// Schedules the first gift of a bot for a new request. If the request was made by another bot, the gift comes
    /// hours later, so that players can give first.
    /// </summary>
    [EventHandler]
    static void OnAidRequested(Turn turn, AidRequested requested) =>
        turn.Schedule(
            turn.Now
                + (
                    turn.Account.IsBot
                        ? TimeSpan.FromMinutes(turn.Random.Next(90, 240))
                        : TimeSpan.FromSeconds(turn.Random.Next(20, 60))
                ),
            GiveAid,
            requested.Inquiry
        );

    /// <summary>Publishes a clan's open requests again when a bot joins, so that he can fill them too.</summary>
    [EventHandler]
    static void RepublishOpenRequests(Turn turn, ClanJoined joined)
    {
        if (turn.Account.IsBot)
            foreach (var inquiry in turn.GetAidInquiries(joined.Clan))
                turn.ForPlayer(inquiry.Player).Publish(new AidRequested(inquiry.Id));
    }

    [TimerHandler("neighbour_gives_aid")]
    static void GiveAid(Turn turn, string inquiryId)
    {
        if (turn.GetRecords<AidInquiry>().Find(inquiryId) is not { Needed: > 0 } inquiry || turn.FindClan() == null)
            return;
        var helpers = turn.GetClanMembers()
            .Where(member => member.Account.IsBot && member.Account.Id != turn.Account.Id)
            .ToList();
        if (helpers.Count == 0)
            return;
        turn.Schedule(turn.Now.AddSeconds(turn.Random.Next(120, 600)), GiveAid, inquiryId);
        int count = turn.Random.Next(1, Math.Max(inquiry.Needed / 2, 1) + 1);
        var helper = turn.PickRandom(helpers);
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
        if (!turn.IsOnline() || turn.FindClan() is not { } clan)
            return;
        turn.Schedule(turn.ServerNow + RequestInterval, RequestAid);
        var open = turn.GetAidInquiries(clan.Id).FindAll(inquiry => turn.ForPlayer(inquiry.Player).Account.IsBot);
        var requesters = turn.GetClanMembers()
            .Where(member => member.Account.IsBot && !open.Exists(inquiry => inquiry.Player == member.Account.Id))
            .ToList();
        var materials = turn
            .Config.GetRequestableItems(1)
            .Where(offer =>
                offer.Type == ItemType.COIN && turn.Account.CountItems(offer.Id) * MaxRequestedFraction >= 1
            )
            .ToList();
        if (open.Count >= MaxOpenRequests || requesters.Count == 0 || materials.Count == 0)
            return;
        var requester = turn.PickRandom(requesters);
        var material = turn.PickRandom(materials);
        long affordable = turn.Content.Tables.Aid.CreditsForLevel * requester.Account.Level / material.Cost;
        long most = Math.Clamp(
            (long)(turn.Account.CountItems(material.Id) * MaxRequestedFraction),
            1,
            Math.Max(affordable / 3, 1)
        );
        requester.ExecuteRequest(
            RemoteEventName.inquire_aid,
            new AddAidRequest { Request = material.Type.Of(material.Id, turn.Random.NextInt64(1, most + 1)) }
        );
    }
}
