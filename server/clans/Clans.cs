namespace Korvo.LocalServer;

/// <summary>The members of clans: how they join and leave, and what the clan sees of their changes.</summary>
public static class Clans
{
    /// <summary>The player's clan; null if he has none.</summary>
    public static Clan? Clan(this Turn turn) => turn.GetRecords<Clan>().Find(turn.Account.Allegiance.Clan);

    /// <summary>The player's clan. Throws a <see cref="Refusal"/> if he has none.</summary>
    public static Clan OwnClan(this Turn turn) => turn.Clan() ?? throw new Refusal(ServerError.ERROR_NO_CLAN);

    /// <summary>The clan that the player leads. Throws a <see cref="Refusal"/> if he leads none.</summary>
    public static Clan LedClan(this Turn turn)
    {
        var clan = turn.OwnClan();
        turn.Require(clan.Leader == turn.Account.Id, "error_clan_leader_only");
        return clan;
    }

    /// <summary>The turns of all members of the player's clan, or only his own if he has no clan.</summary>
    public static IEnumerable<Turn> Clanmates(this Turn turn) => turn.Clan() is { } clan ? clan.Turns(turn) : [turn];

    /// <summary>Refreshes these views for all members of the player's clan.</summary>
    public static void RefreshClan(this Turn turn, params ReadOnlySpan<RemoteEventName> views)
    {
        foreach (var member in turn.Clanmates())
            member.Refresh(views);
    }

    internal static List<Turn> Turns(this Clan clan, Turn turn) =>
        clan.Members.ConvertAll(member => turn.ForPlayer(member.Player));

    internal static bool HasRoom(this Turn turn, Clan clan) => clan.Members.Count < turn.Content.Rules.Clans.Members;

    /// <summary>Adds the player to a clan. Throws a <see cref="Refusal"/> if he has one, or if it is full.</summary>
    internal static void JoinClan(this Turn turn, Clan clan)
    {
        turn.Require(turn.Clan() == null, "error_clan_candidate_taken");
        turn.Require(turn.HasRoom(clan), "error_clan_full");
        turn.Account.Allegiance.Clan = clan.Id;
        clan.Members.Add(
            new()
            {
                Player = turn.Account.Id,
                Since = turn.UnixNow,
                Power = turn.Account.SquadPower,
            }
        );
        turn.Announce(new ClanJoined(clan.Id));
        Show(turn, clan);
    }

    /// <summary>
    /// Removes the player from his clan. If he was the leader, the oldest member succeeds him. A clan without members
    /// is deleted.
    /// </summary>
    internal static void LeaveClan(this Turn turn, Clan clan)
    {
        turn.Account.Allegiance.Clan = null;
        clan.Members.RemoveAll(member => member.Player == turn.Account.Id);
        if (clan.Members is [var oldest, ..])
        {
            if (clan.Leader == turn.Account.Id)
                clan.Lead(turn, oldest.Player);
        }
        else
        {
            clan.Dissolve(turn);
        }
        turn.Announce(new ClanLeft(clan.Id));
        Show(turn, clan);
    }

    /// <summary>Makes a member the leader. He now gets the open requests to join, which only the leader sees.</summary>
    internal static void Lead(this Clan clan, Turn turn, int leader)
    {
        foreach (int one in new[] { clan.Leader, leader })
            turn.ForPlayer(one).Refresh(RemoteEventName.clan_get_join_requests);
        clan.Leader = leader;
        foreach (var request in JoinRequests.OpenFor(turn, clan))
            if (!request.IsInvitation)
                turn.ForPlayer(leader).Announce(new ClanRequested(request.Id));
        foreach (var member in clan.Turns(turn))
            member.Refresh(RemoteEventName.clan_get_member_info);
    }

    static void Dissolve(this Clan clan, Turn turn)
    {
        JoinRequests.Close(turn, JoinRequests.OpenFor(turn, clan), ClanRequestJoinStatus.DECLINED);
        if (turn.GetRecords<ChatHistory>().Find(clan.Channel) is { } talk)
            turn.GetRecords<ChatHistory>().Remove(talk);
        turn.GetRecords<Clan>().Remove(clan);
    }

    /// <summary>Refreshes the clan for its members and for the player who has joined or left it.</summary>
    static void Show(Turn turn, Clan clan)
    {
        foreach (var one in clan.Turns(turn).Append(turn))
            one.Refresh(RemoteEventName.clan_get_member_info);
        turn.Refresh(RemoteEventName.clan_get_join_requests, RemoteEventName.chat_list);
        turn.Announce(new AppearanceChanged());
    }

    [ChannelProvider]
    static IEnumerable<ChatChannel> Talk(Turn turn) =>
        turn.Clan() is { } clan ? [new(clan.Channel, ChannelTypes.Clan) { Clan = clan.ShortInfoFor(turn) }] : [];

    // ---- changes of members ----

    [EventHandler]
    static void Weigh(Turn turn, PlayerArrived arrived) => Weigh(turn);

    [EventHandler]
    static void Weigh(Turn turn, PlayerLeft departed) => Weigh(turn);

    static void Weigh(Turn turn)
    {
        if (turn.Clan()?.Member(turn.Account.Id) is { } member)
            member.Power = turn.Account.SquadPower;
    }

    /// <summary>Refreshes the clan, because the other members can now challenge this one to a duel.</summary>
    [EventHandler]
    static void Stand(Turn turn, ArenaOpened opened) => turn.RefreshClan(RemoteEventName.clan_get_member_info);

    /// <summary>Refreshes the clan, if there is one. An empty clan would reset the client's clan window.</summary>
    [EventHandler]
    static void Show(Turn turn, SeenOtherwise seen)
    {
        Weigh(turn);
        if (turn.Clan() != null)
            turn.RefreshClan(RemoteEventName.clan_get_member_info, RemoteEventName.aid_inquiries_list);
    }

    [EventHandler]
    static void Vanish(Turn turn, AccountDeleted deleted)
    {
        if (turn.Clan() is { } clan)
            turn.LeaveClan(clan);
        JoinRequests.Close(turn, JoinRequests.OpenFor(turn), ClanRequestJoinStatus.DECLINED);
    }
}
