namespace Korvo.LocalServer;

/// <summary>How players join and leave clans, and how a clan is updated when one of its members changes.</summary>
public static class Clans
{
    /// <summary>The player's clan; null if he has none.</summary>
    public static Clan? FindClan(this Turn turn) => turn.GetRecords<Clan>().Find(turn.Account.ClanMembership.Clan);

    /// <summary>The player's clan. Throws a <see cref="Refusal"/> if he has none.</summary>
    public static Clan GetClan(this Turn turn) => turn.FindClan() ?? throw new Refusal(ServerError.ERROR_NO_CLAN);

    /// <summary>The clan that the player leads. Throws a <see cref="Refusal"/> if he leads none.</summary>
    public static Clan GetClanAsLeader(this Turn turn)
    {
        var clan = turn.GetClan();
        turn.Require(clan.Leader == turn.Account.Id, "error_clan_leader_only");
        return clan;
    }

    /// <summary>All members of the player's clan, or only the player himself if he has no clan.</summary>
    public static IEnumerable<Turn> GetClanMembers(this Turn turn) =>
        turn.FindClan() is { } clan ? clan.GetMembers(turn) : [turn];

    /// <summary>Refreshes these views for all members of the player's clan. Without a clan, only for himself.</summary>
    public static void RefreshClan(this Turn turn, params ReadOnlySpan<RemoteEventName> views)
    {
        foreach (var member in turn.GetClanMembers())
            member.Refresh(views);
    }

    /// <summary>The turns of all members, to read and change their accounts.</summary>
    internal static List<Turn> GetMembers(this Clan clan, Turn turn) =>
        clan.Members.ConvertAll(member => turn.ForPlayer(member.Player));

    internal static bool HasRoom(this Turn turn, Clan clan) => clan.Members.Count < turn.Content.Tables.Clans.Members;

    /// <summary>Adds the player to a clan. Throws a <see cref="Refusal"/> if it is full, or he is in a clan.</summary>
    internal static void JoinClan(this Turn turn, Clan clan)
    {
        turn.Require(turn.FindClan() == null, "error_clan_candidate_taken");
        turn.Require(turn.HasRoom(clan), "error_clan_full");

        turn.Account.ClanMembership.Clan = clan.Id;
        clan.Members.Add(
            new()
            {
                Player = turn.Account.Id,
                Since = turn.UnixNow,
                Power = turn.Account.SquadPower,
            }
        );
        turn.Publish(new ClanJoined(clan.Id));
        RefreshMembership(turn, clan);
    }

    /// <summary>
    /// Removes the player from his clan. If he was the leader, the oldest member succeeds him. A clan without members
    /// is deleted.
    /// </summary>
    internal static void LeaveClan(this Turn turn, Clan clan)
    {
        turn.Account.ClanMembership.Clan = null;
        clan.Members.RemoveAll(member => member.Player == turn.Account.Id);
        if (clan.Members.Count == 0)
            clan.Dissolve(turn);
        else if (clan.Leader == turn.Account.Id)
            clan.ChangeLeader(turn, clan.Members[0].Player);

        turn.Publish(new ClanLeft(clan.Id));
        RefreshMembership(turn, clan);
    }

    /// <summary>Makes a member the leader. He now gets the requests to join, which only the leader sees.</summary>
    internal static void ChangeLeader(this Clan clan, Turn turn, int newLeaderId)
    {
        int oldLeaderId = clan.Leader;
        clan.Leader = newLeaderId;
        turn.ForPlayer(oldLeaderId).Refresh(RemoteEventName.clan_get_join_requests);
        turn.ForPlayer(newLeaderId).Refresh(RemoteEventName.clan_get_join_requests);

        // The new leader may be a bot, who only answers requests that are published to him.
        foreach (var request in JoinRequests.GetOpenRequests(turn, clan).Where(request => !request.IsInvitation))
            turn.ForPlayer(newLeaderId).Publish(new ClanJoinRequested(request.Id));

        foreach (var member in clan.GetMembers(turn))
            member.Refresh(RemoteEventName.clan_get_member_info);
    }

    static void Dissolve(this Clan clan, Turn turn)
    {
        JoinRequests.CloseRequests(turn, JoinRequests.GetOpenRequests(turn, clan), ClanRequestJoinStatus.DECLINED);
        var history = turn.GetRecords<ChatHistory>().Find(clan.Channel);
        if (history != null)
            turn.GetRecords<ChatHistory>().Remove(history);
        turn.GetRecords<Clan>().Remove(clan);
    }

    /// <summary>Refreshes the clan for its members and for the player who has joined or left it.</summary>
    static void RefreshMembership(Turn turn, Clan clan)
    {
        foreach (var player in clan.GetMembers(turn).Append(turn))
            player.Refresh(RemoteEventName.clan_get_member_info);
        turn.Refresh(RemoteEventName.clan_get_join_requests, RemoteEventName.chat_list);
        turn.Publish(new AppearanceChanged()); // his profile shows the emblem of his clan
    }

    [ChannelProvider]
    static IEnumerable<ChatChannel> GetClanChannels(Turn turn) =>
        turn.FindClan() is { } clan ? [new(clan.Channel, ChannelTypes.Clan) { Clan = clan.CreateShortInfo(turn) }] : [];

    // ---- changes of members ----

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) => UpdateMemberPower(turn);

    [EventHandler]
    static void OnPlayerDisconnected(Turn turn, PlayerDisconnected disconnected) => UpdateMemberPower(turn);

    static void UpdateMemberPower(Turn turn)
    {
        if (turn.FindClan()?.FindMember(turn.Account.Id) is { } member)
            member.Power = turn.Account.SquadPower;
    }

    /// <summary>Refreshes the clan, because its other members can now challenge this player to a duel.</summary>
    [EventHandler]
    static void OnArenaOpened(Turn turn, ArenaOpened opened) => turn.RefreshClan(RemoteEventName.clan_get_member_info);

    /// <summary>Does not refresh a missing clan, because empty data would reset the client's clan window.</summary>
    [EventHandler]
    static void OnProfileChanged(Turn turn, PublicProfileChanged changed)
    {
        UpdateMemberPower(turn);
        if (turn.FindClan() != null)
            turn.RefreshClan(RemoteEventName.clan_get_member_info, RemoteEventName.aid_inquiries_list);
    }

    [EventHandler]
    static void OnAccountDeleted(Turn turn, AccountDeleted deleted)
    {
        if (turn.FindClan() is { } clan)
            turn.LeaveClan(clan);
        JoinRequests.CloseRequests(turn, JoinRequests.GetOpenRequests(turn), ClanRequestJoinStatus.DECLINED);
    }
}
