namespace Korvo.LocalServer;

/// <summary>
/// How neighbours (bots) take part in clans, so that a single player finds company. Some have their own clans and
/// accept everybody who asks to join. The others accept invitations, and now and then one asks to join a player's clan.
/// The same rules apply to them as to players.
/// </summary>
static class NeighbourClanBehaviour
{
    /// <summary>As long as a player's clan has fewer members, bots ask to join it.</summary>
    const int MinMembers = 8;

    static readonly TimeSpan FirstOfferDelay = TimeSpan.FromMinutes(3);
    static readonly TimeSpan OfferInterval = TimeSpan.FromMinutes(40);
    static readonly TimeSpan AbandonedClanLifetime = TimeSpan.FromDays(3);

    // ---- clans of bots ----

    /// <summary>Creates those clans that do not exist yet. Some bots stay without a clan.</summary>
    public static void CreateMissingNeighbourClans(this Turn turn)
    {
        var missing = turn.Content.Tables.Clans.Clans.FindAll(clan => !turn.GetRecords<Clan>().IsTaken(clan.Id));
        if (missing.Count == 0)
            return;

        var neighbours = turn.GetNeighbours().ConvertAll(turn.ForPlayer);
        foreach (var template in missing)
        {
            var members = neighbours
                .Index()
                .Where(neighbour => neighbour.Item.FindClan() == null)
                .OrderBy(neighbour => Math.Abs(neighbour.Index - template.Standing))
                .Take(template.Members)
                .Select(neighbour => neighbour.Item)
                .ToList();
            if (members.Count == 0)
                continue;

            string name = turn.Content.English[template.Id + ".name"];
            var clan = turn.GetRecords<Clan>()
                .Add(
                    new()
                    {
                        Id = template.Id,
                        Name = name,
                        PlainName = ChatText.GetComparisonKey(name),
                        Tag = template.Tag,
                        Language = template.Language,
                        Crest = template.Crest,
                        AutoJoin = template.AutoJoin,
                        MinimalPower = template.MinimalPower,
                        Description = turn.Content.English[template.Id + ".text"],
                        PrivateDescription = turn.Content.English[template.Id + ".inside"],
                        Founded = turn.UnixNow,
                        Leader = members[0].Account.Id,
                    }
                );
            members.ForEach(member => member.JoinClan(clan));
        }
    }

    /// <summary>When no player is left in a clan, the bots leave it too after some days.</summary>
    [EventHandler]
    static void OnClanLeft(Turn turn, ClanLeft left)
    {
        if (IsAbandoned(turn, left.Clan))
            turn.RealmTurn.Schedule(turn.Now + AbandonedClanLifetime, DisbandAbandonedClan, left.Clan);
    }

    [TimerHandler("clan_disperses")]
    static void DisbandAbandonedClan(Turn realmTurn, string id)
    {
        var clan = realmTurn.GetRecords<Clan>().Find(id);
        if (clan == null || !IsAbandoned(realmTurn, id))
            return;

        // The clan is deleted when the last member leaves.
        foreach (var member in clan.GetMembers(realmTurn))
            member.LeaveClan(clan);
    }

    static bool IsAbandoned(Turn turn, string id) =>
        !turn.Content.Tables.Clans.Clans.Exists(template => template.Id == id)
        && turn.GetRecords<Clan>().Find(id) is { } clan
        && clan.GetMembers(turn).TrueForAll(member => member.Account.IsBot);

    // ---- answers to requests ----

    [EventHandler]
    static void OnJoinRequested(Turn turn, ClanJoinRequested requested)
    {
        if (turn.Account.IsBot)
            turn.Schedule(turn.Now.AddSeconds(turn.Random.Next(4, 12)), AcceptJoinRequest, requested.Request);
    }

    /// <summary>Accepts a request or an invitation. If the clan is full, the request stays open.</summary>
    [TimerHandler("neighbour_accepts_clan_request")]
    static void AcceptJoinRequest(Turn turn, string requestId) =>
        turn.ExecuteRequest(
            RemoteEventName.clan_join_request_change_status,
            new ClanRequestChangeStatusModel
            {
                RequestId = requestId,
                NewStatus = nameof(ChangeClanRequestStatus.ACCEPTED),
            }
        );

    // ---- offers to players ----

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) => ScheduleFirstOffer(turn);

    [EventHandler]
    static void OnLevelReached(Turn turn, LevelReached reached) => ScheduleFirstOffer(turn);

    static void ScheduleFirstOffer(Turn turn)
    {
        if (turn.CanMeetNeighbours())
            turn.Schedule(turn.Now + FirstOfferDelay, SendNextOffer);
    }

    /// <summary>
    /// Invites a player without a clan to one that suits him. If he leads a small clan, a bot asks to join it
    /// instead.
    /// </summary>
    [TimerHandler("neighbour_cares_for_clan")]
    static void SendNextOffer(Turn turn)
    {
        if (!turn.IsOnline())
            return; // the next sign-in sets this timer again
        turn.Schedule(turn.ServerNow + OfferInterval, SendNextOffer);

        turn.CreateMissingNeighbourClans();
        var clan = turn.FindClan();
        if (clan == null)
            InvitePlayer(turn);
        else if (clan.Leader == turn.Account.Id && clan.Members.Count < MinMembers)
            RequestToJoinPlayerClan(turn, clan);
    }

    static void InvitePlayer(Turn turn)
    {
        if (JoinRequests.GetOpenRequests(turn).Exists(request => request.IsInvitation))
            return;

        var knownClanIds = JoinRequests.GetRequests(turn).ConvertAll(request => request.Clan);
        var suitableClan = turn
            .Content.Tables.Clans.Clans.Select(template => turn.GetRecords<Clan>().Find(template.Id))
            .OfType<Clan>()
            .Where(clan =>
                turn.ForPlayer(clan.Leader).Account.IsBot
                && turn.HasRoom(clan)
                && !knownClanIds.Contains(clan.Id)
                && !turn.HasBlocked(clan.Leader)
            )
            .MinBy(clan => Math.Abs(clan.Power / clan.Members.Count - turn.Account.SquadPower));
        if (suitableClan == null)
            return;

        var invitation = new ClanJoinRequestModel { Inviter = suitableClan.Leader, Candidate = turn.Account.Id };
        turn.ForPlayer(suitableClan.Leader).ExecuteRequest(RemoteEventName.clan_join, invitation);
    }

    static void RequestToJoinPlayerClan(Turn turn, Clan clan)
    {
        if (JoinRequests.GetOpenRequests(turn, clan).Exists(request => !request.IsInvitation))
            return;

        var knownPlayerIds = JoinRequests.GetRequests(turn, clan).ConvertAll(request => request.Candidate);
        var candidate = turn.GetNeighbours()
            .Except([.. knownPlayerIds, .. turn.Account.FriendLists.Blocked])
            .Select(turn.ForPlayer)
            .Where(other => other.FindClan() == null && other.Account.SquadPower >= clan.MinimalPower)
            .MinBy(other => Math.Abs(other.Account.Level - turn.Account.Level));
        if (candidate == null)
            return;

        var request = new ClanJoinRequestModel { Candidate = candidate.Account.Id, ClanId = clan.Id };
        candidate.ExecuteRequest(RemoteEventName.clan_join, request);
    }
}
