namespace Korvo.LocalServer;

/// <summary>
/// How neighbours (bots) take part in clans, so that a single player finds company. Some have their own clans and
/// accept everybody who asks to join. The others accept invitations, and now and then one asks to join a player's clan.
/// The same rules apply to them as to players.
/// </summary>
static class ClansOfNeighbours
{
    /// <summary>As long as a player's clan has fewer members, neighbours ask to join it.</summary>
    const int SmallClan = 8;

    static readonly TimeSpan FirstVisit = TimeSpan.FromMinutes(3);
    static readonly TimeSpan BetweenVisits = TimeSpan.FromMinutes(40);
    static readonly TimeSpan TimeToComeBack = TimeSpan.FromDays(3);

    // ---- clans of neighbours ----

    /// <summary>Creates those clans that do not exist yet. Some neighbours stay without a clan.</summary>
    public static void SettleClans(this Turn turn)
    {
        var missing = turn.Content.Rules.Clans.Clans.FindAll(clan => !turn.GetRecords<Clan>().IsTaken(clan.Id));
        if (missing.Count == 0 || turn.Neighbours() is not [_, ..] neighbours)
            return;
        foreach (var founded in missing)
        {
            var free = neighbours.Index().Where(one => turn.ForPlayer(one.Item).Clan() == null);
            var members = free.OrderBy(one => Math.Abs(one.Index - founded.Standing))
                .Take(founded.Members)
                .Select(one => turn.ForPlayer(one.Item))
                .ToList();
            if (members.Count == 0)
                continue;
            string name = turn.Content.English[founded.Id + ".name"];
            var clan = turn.GetRecords<Clan>()
                .Add(
                    new()
                    {
                        Id = founded.Id,
                        Name = name,
                        PlainName = ChatText.GetComparisonKey(name),
                        Tag = founded.Tag,
                        Language = founded.Language,
                        Crest = founded.Crest,
                        AutoJoin = founded.AutoJoin,
                        MinimalPower = founded.MinimalPower,
                        Description = turn.Content.English[founded.Id + ".text"],
                        PrivateDescription = turn.Content.English[founded.Id + ".inside"],
                        Founded = turn.UnixNow,
                        Leader = members[0].Account.Id,
                    }
                );
            members.ForEach(member => member.JoinClan(clan));
        }
    }

    /// <summary>When no player is left in a clan, the neighbours leave it too after some days.</summary>
    [EventHandler]
    static void Wait(Turn turn, ClanLeft left)
    {
        if (IsAbandoned(turn, left.Clan))
            turn.Realm.Schedule(turn.Now + TimeToComeBack, Disperse, left.Clan);
    }

    [TimerHandler("clan_disperses")]
    static void Disperse(Turn realm, string id)
    {
        if (!IsAbandoned(realm, id) || realm.GetRecords<Clan>().Find(id) is not { } clan)
            return;
        foreach (var member in clan.Turns(realm))
            member.LeaveClan(clan);
    }

    static bool IsAbandoned(Turn turn, string id) =>
        !turn.Content.Rules.Clans.Clans.Exists(founded => founded.Id == id)
        && turn.GetRecords<Clan>().Find(id) is { } clan
        && clan.Turns(turn).TrueForAll(member => member.Account.IsBot);

    // ---- answers to requests ----

    [EventHandler]
    static void Consider(Turn turn, ClanRequested requested)
    {
        if (turn.Account.IsBot)
            turn.Schedule(turn.Now.AddSeconds(turn.Random.Next(4, 12)), Accept, requested.Request);
    }

    /// <summary>Accepts a request or an invitation. If the clan is full, the request stays open.</summary>
    [TimerHandler("neighbour_accepts_clan_request")]
    static void Accept(Turn turn, string request) =>
        turn.ExecuteRequest(
            RemoteEventName.clan_join_request_change_status,
            new ClanRequestChangeStatusModel
            {
                RequestId = request,
                NewStatus = nameof(ChangeClanRequestStatus.ACCEPTED),
            }
        );

    // ---- offers to players ----

    [EventHandler]
    static void Expect(Turn turn, PlayerArrived arrived) => Expect(turn);

    [EventHandler]
    static void Expect(Turn turn, LevelReached reached) => Expect(turn);

    static void Expect(Turn turn)
    {
        if (turn.IsKnownToNeighbours())
            turn.Schedule(turn.Now + FirstVisit, Visit);
    }

    /// <summary>
    /// Invites a player without a clan to one that suits him. If he leads a small clan, a neighbour asks to join it
    /// instead.
    /// </summary>
    [TimerHandler("neighbour_cares_for_clan")]
    static void Visit(Turn turn)
    {
        if (!turn.IsAround())
            return;
        turn.Schedule(turn.ServerNow + BetweenVisits, Visit);
        turn.SettleClans();
        if (turn.Clan() is not { } clan)
            BeInvited(turn);
        else if (clan.Leader == turn.Account.Id && clan.Members.Count < SmallClan)
            BeAsked(turn, clan);
    }

    static void BeInvited(Turn turn)
    {
        if (JoinRequests.OpenFor(turn).Exists(request => request.IsInvitation))
            return;
        var known = JoinRequests.For(turn).ConvertAll(request => request.Clan);
        var suitors = turn
            .Content.Rules.Clans.Clans.Select(founded => turn.GetRecords<Clan>().Find(founded.Id))
            .OfType<Clan>()
            .Where(clan =>
                turn.ForPlayer(clan.Leader).Account.IsBot
                && turn.HasRoom(clan)
                && !known.Contains(clan.Id)
                && !turn.HasBlocked(clan.Leader)
            );
        if (suitors.MinBy(clan => Math.Abs(clan.Power / clan.Members.Count - turn.Account.SquadPower)) is { } suitor)
            turn.ForPlayer(suitor.Leader)
                .ExecuteRequest(
                    RemoteEventName.clan_join,
                    new ClanJoinRequestModel { Inviter = suitor.Leader, Candidate = turn.Account.Id }
                );
    }

    static void BeAsked(Turn turn, Clan clan)
    {
        if (JoinRequests.OpenFor(turn, clan).Exists(request => !request.IsInvitation))
            return;
        var known = JoinRequests.For(turn, clan).ConvertAll(request => request.Candidate);
        var free = turn.Neighbours()
            .Except([.. known, .. turn.Account.Circle.Blocked])
            .Select(turn.ForPlayer)
            .Where(other => other.Clan() == null && other.Account.SquadPower >= clan.MinimalPower);
        if (free.MinBy(other => Math.Abs(other.Account.Level - turn.Account.Level)) is { } visitor)
            visitor.ExecuteRequest(
                RemoteEventName.clan_join,
                new ClanJoinRequestModel { Candidate = visitor.Account.Id, ClanId = clan.Id }
            );
    }
}
