namespace Korvo.LocalServer;

using Korvo.Game.DTO;

/// <summary>
/// How members of a clan help each other. An inquiry for an item costs credits, which are restored every day, and
/// giving earns honour. The given items stay in the inquiry until the player who made it collects them. In messages, an
/// inquiry is called an aid request.
/// </summary>
static class AidRequests
{
    [View(RemoteEventName.aid_inquiries_list)]
    static AidRequestsDto GetInquiryList(Turn turn) =>
        new()
        {
            CurrentCreditsCount = GetCredits(turn),
            MaxCreditsCount = GetMaxCredits(turn),
            GainedHonorPoints = turn.Account.Aid.Honour,
            RefreshTimestamp = (int)turn.Tomorrow.ToUnixTimeSeconds(),
            Requests = turn.FindClan() is { } clan
                ? turn.GetAidInquiries(clan.Id).ConvertAll(inquiry => CreateInquiryDto(turn, inquiry))
                : [],
        };

    public static List<AidInquiry> GetAidInquiries(this Turn turn, string clanId) =>
        [.. turn.GetRecords<AidInquiry>().Where(nameof(AidInquiry.Clan), clanId).OrderBy(inquiry => inquiry.Posted)];

    static AidRequestDto CreateInquiryDto(Turn turn, AidInquiry inquiry)
    {
        var account = turn.ForPlayer(inquiry.Player).Account;
        return new()
        {
            Id = inquiry.Id,
            PlayerId = account.Id,
            Nickname = account.Info.Name,
            Avatar = account.Info.Avatar,
            Frame = account.Info.Frame,
            GearScore = account.SquadPower,
            CreationTime = inquiry.Posted,
            TotalGainedHelpPoints = inquiry.HelpPoints,
            RequestedItem = inquiry.Item,
            ReceivedCount = inquiry.Received,
            CollectedCount = inquiry.Collected,
        };
    }

    /// <summary>Sends the state of an inquiry to the other members. The player himself gets it in the reply.</summary>
    static void PushInquiryUpdate(Turn turn, AidInquiry inquiry)
    {
        var update = new AidInquiryUpdateModel { UpdatedRequest = CreateInquiryDto(turn, inquiry) };
        foreach (var member in turn.GetClanMembers())
            if (member.Account.Id != turn.Account.Id)
                member.Push(RemoteEventName.update_aid_inquiry, update);
    }

    [Request(RemoteEventName.get_aid_inquiries)]
    static void SendInquiryList(Turn turn, SimpleStringDto request) => turn.Refresh(RemoteEventName.aid_inquiries_list);

    [Request(RemoteEventName.inquire_aid, ChangesOtherPlayers = true)]
    static AidInquiryResponseModel AddInquiry(Turn turn, AddAidRequest request)
    {
        var clan = turn.GetClan();
        var item = request.Request;
        turn.Require(item is { Value: > 0 });
        int openInquiries = turn.GetAidInquiries(clan.Id).Count(inquiry => inquiry.Player == turn.Account.Id);
        turn.Require(openInquiries < AidRules.MaxRequests, "error_aid_too_many");

        var offer = FindOffer(turn, item, GetMaxCraftedLevel(turn));
        turn.Require(offer != null, "error_aid_not_asked_for");
        long cost = checked(offer.Cost * item.Value); // An overflow is answered like a refusal.
        turn.Require(cost <= GetCredits(turn), "error_aid_credits");

        long spentBefore = GetCreditsSpentToday(turn);
        turn.Account.Aid.Spent = spentBefore + cost;
        turn.Account.Aid.Day = GetDayNumber(turn);
        var inquiry = turn.GetRecords<AidInquiry>()
            .Add(
                new()
                {
                    Id = turn.Account.CreateUid(),
                    Clan = clan.Id,
                    Player = turn.Account.Id,
                    Posted = turn.UnixNow,
                    Item = offer.Type.Of(offer.Id, item.Value),
                }
            );
        PushInquiryUpdate(turn, inquiry);
        turn.Publish(new AidRequested(inquiry.Id));
        return new() { CurrentCreditsCount = GetCredits(turn), CreatedRequest = CreateInquiryDto(turn, inquiry) };
    }

    static AidOffer? FindOffer(Turn turn, ShortItemDto item, int maxLevel) =>
        turn
            .Config.GetRequestableItems(maxLevel)
            .FirstOrDefault(offer => offer.Type == item.Type && offer.Id == item.Id);

    /// <summary>The highest level of gear that the player has crafted.</summary>
    static int GetMaxCraftedLevel(Turn turn) =>
        turn.Account.GetKnownRecipes()
            .Where(recipe =>
                recipe.RecipeType == RecipeTypes.ItemRecipe && turn.Account.GetCraftCount(recipe.TemplateId) > 0
            )
            .Max(recipe => turn.Config.ArtifactsMap.GetValueOrDefault(recipe.Result[0].Id)?.Level)
        ?? 0;

    [Request(RemoteEventName.fill_aid_inquiry, RepliesWithChanges = true, ChangesOtherPlayers = true)]
    static FillAidRequestCallbackModel FillInquiry(Turn turn, FillAidRequestModel request)
    {
        var clan = turn.GetClan();
        turn.Require(request.ItemsCount > 0);
        var inquiry = turn.GetRecords<AidInquiry>().Find(request.AidRequestId);
        if (inquiry?.Clan != clan.Id || inquiry.Needed < request.ItemsCount)
        {
            // Another member has already given the items, so this player keeps his own. Refreshed views are sent even
            // after a refusal, so he gets the current inquiries.
            turn.Refresh(RemoteEventName.aid_inquiries_list);
            throw new Refusal(
                inquiry?.Clan == clan.Id && inquiry.Needed > 0 ? "error_aid_less_needed" : "error_aid_complete"
            );
        }
        turn.Require(inquiry.Player != turn.Account.Id);

        int count = (int)request.ItemsCount;
        var offer = FindOffer(turn, inquiry.Item, maxLevel: int.MaxValue);
        int honour = count * (offer?.Cost ?? 0);
        // Coins are a mere amount, of which nothing can be chosen.
        var chosenIds = inquiry.Item.Type == ItemType.COIN ? [] : turn.GetChosenItemIds(request.TransactionItems);
        var spent = turn.Pay([inquiry.Item.WithValue(count)], chosenIds);

        inquiry.Received += count;
        inquiry.HelpPoints += honour;
        turn.Account.Aid.Honour += honour;
        PushInquiryUpdate(turn, inquiry);
        turn.RefreshClan(RemoteEventName.clan_get_member_info);
        turn.ForPlayer(inquiry.Player).Publish(new AidReceived(inquiry.Id));
        return new()
        {
            CurrentHonorPoints = turn.Account.Aid.Honour,
            UpdatedRequest = CreateInquiryDto(turn, inquiry),
            SpentItems = spent.WithPositiveCounts(),
            AddedItems = [],
        };
    }

    /// <summary>
    /// Grants the items that others have given. Inquiries that were already collected are skipped. The other members
    /// need no update, because they only see how much is still missing.
    /// </summary>
    [Request(RemoteEventName.collect_aid_inquiry, RepliesWithChanges = true)]
    static CollectAidRequestCallbackModel CollectItems(Turn turn, AidInquiryCollectRequestModel request)
    {
        var reply = new CollectAidRequestCallbackModel { UpdatedRequests = [], AddedItems = [] };
        foreach (string id in (request.Inquiries ?? []).Distinct())
        {
            var inquiry = turn.GetRecords<AidInquiry>().Find(id);
            if (inquiry == null || inquiry.Waiting == 0 || inquiry.Player != turn.Account.Id)
                continue;

            reply.AddedItems.AddRange(turn.GrantBeyondLimits(inquiry.Item.WithValue(inquiry.Waiting)));
            inquiry.Collected = inquiry.Received;
            reply.UpdatedRequests.Add(CreateInquiryDto(turn, inquiry));
            if (inquiry.Needed == 0)
                turn.GetRecords<AidInquiry>().Remove(inquiry);
        }
        return reply;
    }

    // ---- credits ----

    static long GetCredits(Turn turn) => Math.Max(GetMaxCredits(turn) - GetCreditsSpentToday(turn), 0);

    static long GetMaxCredits(Turn turn) => turn.Content.Tables.Aid.CreditsForLevel * turn.Account.Level;

    static long GetCreditsSpentToday(Turn turn) =>
        turn.Account.Aid.Day == GetDayNumber(turn) ? turn.Account.Aid.Spent : 0;

    static long GetDayNumber(Turn turn) => (turn.Today - DateTimeOffset.UnixEpoch).Days;

    /// <summary>Sets the timer. Each player has only one, which a further sign-in sets again.</summary>
    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) => turn.Schedule(turn.Tomorrow, OnNewDay);

    [EventHandler]
    static void OnLevelReached(Turn turn, LevelReached reached) => PushCredits(turn);

    /// <summary>Sends the new day's credits. They need no reset, because only those spent today are counted.</summary>
    [TimerHandler("aid_credits")]
    static void OnNewDay(Turn turn)
    {
        if (!turn.IsOnline())
            return; // the next sign-in sets the timer again

        turn.Schedule(turn.Tomorrow, OnNewDay);
        PushCredits(turn);
        turn.Refresh(RemoteEventName.aid_inquiries_list); // It contains the time when the new day ends.
    }

    static void PushCredits(Turn turn) =>
        turn.Push(
            RemoteEventName.reset_aid_inquiry_credits,
            new AidInquiryCreditResetModel
            {
                CurrentCreditsCount = GetCredits(turn),
                MaxCreditsCount = GetMaxCredits(turn),
            }
        );

    // ---- joining and leaving clans ----

    [EventHandler]
    static void OnClanJoined(Turn turn, ClanJoined joined) => turn.Refresh(RemoteEventName.aid_inquiries_list);

    /// <summary>Deletes the inquiries of a player who leaves his clan. Given items are sent to him by letter.</summary>
    [EventHandler]
    static void OnClanLeft(Turn turn, ClanLeft left)
    {
        var ownInquiries = turn.GetAidInquiries(left.Clan).FindAll(inquiry => inquiry.Player == turn.Account.Id);
        var uncollectedItems = ownInquiries
            .FindAll(inquiry => inquiry.Waiting > 0)
            .ConvertAll(inquiry => inquiry.Item.WithValue(inquiry.Waiting));
        if (uncollectedItems.Count > 0)
            turn.SendLetter("letter_aid", uncollectedItems);
        ownInquiries.ForEach(turn.GetRecords<AidInquiry>().Remove);
        turn.Refresh(RemoteEventName.aid_inquiries_list);

        var clan = turn.GetRecords<Clan>().Find(left.Clan); // null if the last member has left
        if (clan == null || ownInquiries.Count == 0)
            return;
        foreach (var member in clan.GetMembers(turn))
            member.Refresh(RemoteEventName.aid_inquiries_list);
    }
}
