/*
 * Lets a player found, edit or leave a clan, and lets its leader exclude a member or hand over the
 * lead. Each handler first checks the request with Require, which refuses by throwing, and only
 * then changes the shared Clan record. Founding and editing share CheckAndSetProfile. Membership
 * changes go through JoinClan, LeaveClan and ChangeLeader, which keep the account and the member
 * list in step and refresh the clients.
 */
namespace Korvo.LocalServer;

/// <summary>Requests to create, edit and leave clans, and the leader's requests about his members.</summary>
static class ClanRequests
{
    [Request(RemoteEventName.clan_create, ChangesOtherPlayers = true)]
    static ClanPrivateModel CreateClan(Turn turn, ClanCreateModel request)
    {
        turn.Require(turn.FindClan() == null, "error_clan_already_in");
        var clan = new Clan
        {
            Id = turn.Account.CreateUid(),
            Founded = turn.UnixNow,
            Leader = turn.Account.Id,
        };
        // Runs before the payment and before the record is stored, so a refused name or tag costs
        // nothing and leaves no clan behind.
        CheckAndSetProfile(turn, clan, request);
        turn.Pay(turn.Config.ClanCreatePrice);

        // Stored before joining, because FindClan looks the clan up in these records. The founder
        // enters the member list only through JoinClan.
        turn.GetRecords<Clan>().Add(clan);
        turn.JoinClan(clan);
        // JoinClan leaves the founder's open requests and invitations untouched, so they are
        // declined here.
        JoinRequests.CloseRequests(turn, JoinRequests.GetOpenRequests(turn), ClanRequestJoinStatus.DECLINED);
        return ClanViews.GetOwnClan(turn);
    }

    [Request(RemoteEventName.clan_edit, ChangesOtherPlayers = true)]
    static void EditClan(Turn turn, ClanCreateModel request)
    {
        var clan = turn.GetClanAsLeader();
        CheckAndSetProfile(turn, clan, request);
        // Updates the clan and the chat, which shows its name, and the members' profiles, which show its emblem.
        turn.RefreshClan(RemoteEventName.chat_list);
        // Handlers of this event also refresh the member info and the clan's open join requests.
        foreach (var member in turn.GetClanMembers())
            member.Publish(new AppearanceChanged());
    }

    static void CheckAndSetProfile(Turn turn, Clan clan, ClanCreateModel request)
    {
        string name = ChatText.Clean(request.FullName);
        string tag = ChatText.Clean(request.ShortName).ToUpperInvariant();
        turn.Require(ClanRules.IsValidName(name), "error_clan_name");
        turn.Require(ClanRules.IsValidTag(tag), "error_clan_tag");
        // The clans of bots have a name in each language, and are stored with the English one.
        bool isNameFree = IsUnused(other => other.Name, name) && IsUnused(other => other.GetName(turn), name);
        turn.Require(isNameFree, "error_clan_name_taken");
        turn.Require(IsUnused(other => other.Tag, tag), "error_clan_tag_taken");
        turn.Require(ClanRules.IsValidLanguage(request.Language));
        turn.Require(turn.Content.Tables.Clans.IsValidEmblem(request.Crest), "error_clan_emblem");
        turn.Require(request.MinimalPower >= 0, "error_clan_minimal_power");
        string description = ChatText.Clean(request.Desc);
        string privateDescription = ChatText.Clean(request.PrivateDesc);
        turn.Require(ClanRules.IsValidDescription(description), "error_clan_description");
        turn.Require(ClanRules.IsValidDescription(privateDescription), "error_clan_description");

        // Assignments start only after the last check, so a refused edit leaves the stored clan
        // unchanged.
        clan.Name = name;
        clan.PlainName = ChatText.GetComparisonKey(name); // for lists that are sorted by name
        clan.Tag = tag;
        clan.Language = request.Language;
        clan.Crest = request.Crest;
        clan.Description = description;
        clan.PrivateDescription = privateDescription;
        clan.MinimalPower = request.MinimalPower;
        clan.AutoJoin = request.AutoJoin;

        // Skips the clan's own id; otherwise an edit that keeps the name or tag would collide with
        // itself.
        bool IsUnused(Func<Clan, string> getText, string text) =>
            !turn.GetRecords<Clan>()
                .GetAll()
                .Exists(other => other.Id != clan.Id && Lookalikes.AreConfusable(getText(other), text));
    }

    [Request(RemoteEventName.clan_leave, ChangesOtherPlayers = true)]
    static void LeaveClan(Turn turn, SimpleStringDto request) => turn.LeaveClan(turn.GetClan());

    [Request(RemoteEventName.clan_exclude, ChangesOtherPlayers = true)]
    static void ExcludeMember(Turn turn, ExcludeFromClanModel request)
    {
        var clan = turn.GetClanAsLeader();
        turn.Require(request.CandidateId != turn.Account.Id);
        // LeaveClan clears the player's membership without comparing clans, so this check keeps
        // members of other clans out of reach.
        turn.Require(clan.FindMember(request.CandidateId) != null, "error_clan_no_member");
        // LeaveClan removes the player whose turn it is called on, hence the member's turn.
        turn.ForPlayer(request.CandidateId).LeaveClan(clan);
    }

    [Request(RemoteEventName.clan_change_leader, ChangesOtherPlayers = true)]
    static void ChangeLeader(Turn turn, ChangeClanLeaderModel request)
    {
        var clan = turn.GetClanAsLeader();
        turn.Require(request.ClanId == clan.Id && request.NewLeader != turn.Account.Id);
        turn.Require(clan.FindMember(request.NewLeader) != null, "error_clan_no_member");
        clan.ChangeLeader(turn, request.NewLeader);
    }
}
