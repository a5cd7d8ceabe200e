/*
 * Feeds server data to ClansController and checks what ClansStorage and the clan's tabs make of
 * it, without opening a screen. Most tests call UpdateClan several times, because the main
 * question is what survives an update: the chosen order, a duel, the objects themselves.
 * UpdateClan adds the signed-in player to the members it is given, so he is in each clan built by
 * it. The tests at the end send real requests through the pair of client and server, which has to
 * be stepped before replies arrive.
 */
namespace Korvo.Tests.Social;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Social;

/// <summary>How the client's models represent the server's data about clans.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ClanModelTests : SignedInFixture
{
    ClansStorage Storage => _pair.GetService<ClansStorage>();
    ClansController Controller => _pair.GetService<ClansController>();
    int OwnId => _pair.GetService<Player>().ID;
    /// <summary>
    /// The ids in the order of the tabs, as one text. They are looked up at each use, because the
    /// tabs may be replaced when the role changes.
    /// </summary>
    string Tabs => string.Join(' ', _pair.GetService<TabStorage>().ClansData.Categories.Select(tab => tab.Id));

    /// <summary>
    /// Whatever a test does not name is 0 and so equal for all members. Duels are allowed, since
    /// the tests of duels expect members to be available.
    /// </summary>
    static ClanMemberDTO CreateMember(int id, int strength = 0, int help = 0) =>
        new()
        {
            PlayerId = id,
            SquadRating = strength,
            HonorPoints = help,
            Role = ClanRoles.MEMBER,
            CanHaveDuel = true,
        };

    /// <summary>Updates the player's clan. He has this role in it.</summary>
    void UpdateClan(ClanRoles role, string language = "en_EN", int sign = 0, params ClanMemberDTO[] others) =>
        Controller.UpdateData(
            new()
            {
                ClanPrivateInfo = new()
                {
                    Id = "c1",
                    Name = "Pots",
                    ShortName = "POTS",
                    Language = language,
                    Crest = new() { Patterns = [0, sign], Colors = [0, 1] },
                    Members =
                    [
                        .. others,
                        new()
                        {
                            PlayerId = OwnId,
                            Role = role,
                            HonorPoints = 99, // Ignored: the client knows the player's own help from other data.
                        },
                    ],
                },
            }
        );

    [Fact]
    public void Clan_tabs_depend_on_the_role_and_are_kept_while_it_is_unchanged()
    {
        // The order counts as well as the choice. The investments tab is there with a clan and
        // without one.
        const string None = "FindClan CreateClan MyClanRequests category_item_investments";
        const string Member = "AboutClan Members AidRequests category_item_investments";
        Controller.UpdateData(new()); // No clan.
        Assert.Equal(None, Tabs);
        Assert.True(Storage.IsClanAvailable);
        Assert.False(Storage.IsInClan);

        UpdateClan(ClanRoles.MEMBER);
        // Taken after the first update and compared by identity after an equal second one.
        // Comparing only the ids would not notice that everything had been built anew.
        var tabs = _pair.GetService<TabStorage>().ClansData;
        var clan = Storage.PlayerClan;
        UpdateClan(ClanRoles.MEMBER);
        Assert.Equal(Member, Tabs);
        Assert.Same(tabs, _pair.GetService<TabStorage>().ClansData);
        Assert.Same(clan, Storage.PlayerClan);

        UpdateClan(ClanRoles.LEADER);
        // The leader's tabs are added after those of a member, so the first four keep their
        // places.
        Assert.Equal(Member + " ClanRequests EditClan", Tabs);
        Assert.True(Storage.IsShowLeaderFunctionality);

        // The player leads a clan at this moment, so this also checks that the leader's tabs go
        // away again.
        Controller.UpdateData(null); // This also means that there is no clan.
        Assert.Equal(None, Tabs);
        Assert.False(Storage.IsInClan);
    }

    [Fact]
    public void Members_keep_the_chosen_order_after_an_update()
    {
        // The values are chosen so that the two orders differ: by strength it is 7, 6, 5 and by
        // help it is 5, 7, 6. An order that was not applied cannot pass by accident.
        var weakest = CreateMember(5, strength: 10, help: 30);
        var average = CreateMember(6, strength: 20, help: 10);
        var strongest = CreateMember(7, strength: 30, help: 20);
        UpdateClan(ClanRoles.MEMBER, others: [average, weakest, strongest]);
        Assert.Equal([7, 6, 5, OwnId], GetMemberOrder()); // By strength. The player himself has none here.

        Storage.PlayerClan.SortMembers((int)MembersSortingEnum.TOTAL_HELP);
        // By help of 30, 20 and 10. The player comes last although his data says 99, because that
        // number is ignored.
        Assert.Equal([5, 7, 6, OwnId], GetMemberOrder());

        // The next update has a new member, and one of the old ones is missing.
        var newcomer = CreateMember(8, strength: 40, help: 25);
        UpdateClan(ClanRoles.MEMBER, others: [average, newcomer, weakest]);
        // Help of 30, 25 and 10. If the update had gone back to strength, 8 would be first with 40
        // and 5 would be behind 6.
        Assert.Equal([5, 8, 6, OwnId], GetMemberOrder());
        // Places are counted from 1: the player is at index 3 of the list, so his place is 4.
        Assert.Equal(4, Storage.PlayerClanMemberEntity.ClanPlace);

        // In this one, all others are new.
        UpdateClan(ClanRoles.MEMBER, others: [CreateMember(3, strength: 90, help: 4), CreateMember(4, help: 9)]);
        // With 9 against 4, help puts the weaker member first. The order must therefore be
        // remembered by the clan and not by the members, none of whom stayed but the player.
        Assert.Equal([4, 3, OwnId], GetMemberOrder());
        Assert.Equal(3, Storage.PlayerClanMemberEntity.ClanPlace);

        // Reads the list anew at each call, so it can be used after each update.
        IEnumerable<int> GetMemberOrder() => Storage.PlayerClan.Members.Select(member => member.ID);
    }

    [Fact]
    public void Members_with_equal_values_do_not_change_places()
    {
        // The number is deliberate. The sort of a .NET list is not stable, but it uses insertion
        // sort for 16 items or fewer, which keeps equal ones in place. With the player there are
        // 20, enough for an unstable sort to show.
        int[] ids = [.. Enumerable.Range(1000, 19)];
        UpdateClan(ClanRoles.MEMBER, others: [.. ids.Select(id => CreateMember(id, strength: 10))]);
        // The player has no strength here, so he comes after the 19 who are equal.
        Assert.Equal([.. ids, OwnId], Storage.PlayerClan.Members.Select(member => member.ID));
    }

    [Fact]
    public void The_three_members_who_have_helped_most_are_listed_separately()
    {
        UpdateClan(
            ClanRoles.MEMBER,
            others:
            [
                CreateMember(5, help: 200),
                CreateMember(6, help: 400),
                CreateMember(7, help: 100),
                CreateMember(8, help: 300),
            ]
        );
        // Help of 400, 300 and 200, in falling order. The member with 100 is left out, and so is
        // the player.
        Assert.Equal([6, 8, 5], Storage.PlayerClan.AidTopMebmers.Select(member => member.ID));

        // In a clan of three, they are all members, even the player who has not helped.
        UpdateClan(ClanRoles.MEMBER, others: [CreateMember(5, help: 200), CreateMember(6, help: 400)]);
        Assert.Equal([6, 5, OwnId], Storage.PlayerClan.AidTopMebmers.Select(member => member.ID));
    }

    [Fact]
    public void A_changed_emblem_and_language_are_shown_at_once()
    {
        // The sign is the second pattern of the crest. It and the language are the only things
        // that differ between the two updates, while the clan keeps its id.
        UpdateClan(ClanRoles.LEADER, "en_EN", sign: 1);
        string before = Storage.PlayerClan.ClanHeraldic.MainImageKey;
        Assert.Equal("EN", Storage.PlayerClan.LanguageAlias);

        UpdateClan(ClanRoles.LEADER, "ru_RU", sign: 2);
        // Only a difference is required, so the test does not depend on how the key of an image is
        // built.
        Assert.NotEqual(before, Storage.PlayerClan.ClanHeraldic.MainImageKey);
        Assert.Equal("RU", Storage.PlayerClan.LanguageAlias);
    }

    [Theory]
    [InlineData("zh-CN", "CN")] // Chinese is in the list of abbreviations.
    [InlineData("ja_JP", "JA")] // Japanese is not, so these are the first letters of its code.
    public void The_language_of_a_clan_is_shown_by_two_letters(string language, string shown)
    {
        // The cases also cover both separators. The list goes first: by its first letters, zh-CN
        // would be ZH. Without an entry it is the language that counts and not the country, so
        // ja_JP is not JP.
        UpdateClan(ClanRoles.MEMBER, language);
        Assert.Equal(shown, Storage.PlayerClan.LanguageAlias);
    }

    [Fact]
    public void A_duel_with_a_member_is_kept_after_a_clan_update()
    {
        UpdateClan(ClanRoles.MEMBER, others: [CreateMember(5), CreateMember(7)]);
        Assert.Equal("Available", GetDuelStatus(5));
        Assert.Equal([.. ButtonsForEveryMember, "button.duel"], GetButtonNames(5));

        // The time is in seconds since 1970 and lies a day ahead, so the challenge cannot run out
        // during the test.
        _pair
            .GetService<FriendsDuelController>()
            .DuelInvite("b1", DateTimeOffset.UtcNow.AddDays(1).ToUnixTimeSeconds(), initiator: 5);
        // One challenge changes everybody: the challenger is marked as such, and the others cannot
        // be challenged meanwhile.
        Assert.Equal("Initiator", GetDuelStatus(5));
        Assert.Equal("Busy", GetDuelStatus(7));

        // These are new objects which know nothing of the duel, so the status has to be restored
        // from what the client remembers.
        UpdateClan(ClanRoles.MEMBER, others: [CreateMember(5), CreateMember(7)]);
        Assert.Equal("Initiator", GetDuelStatus(5));
        // The button to accept takes the place of the button to challenge. They are never both
        // there in these checks, because the whole list is compared.
        Assert.Equal([.. ButtonsForEveryMember, "friends.fight"], GetButtonNames(5));

        // The id is that of the invitation above. Once it is completed, the member can be
        // challenged again.
        _pair.GetService<FriendsDuelController>().CompleteDuel("b1");
        Assert.Equal("Available", GetDuelStatus(5));
    }

    [Fact]
    public void Each_of_several_challenges_can_be_accepted_after_a_clan_update()
    {
        ClanMemberDTO[] others = [CreateMember(5), CreateMember(6), CreateMember(7)];
        UpdateClan(ClanRoles.MEMBER, others: others);
        var duels = _pair.GetService<FriendsDuelController>();
        duels.DuelInvite("b1", DateTimeOffset.UtcNow.AddDays(1).ToUnixTimeSeconds(), initiator: 5);
        duels.DuelInvite("b2", DateTimeOffset.UtcNow.AddDays(1).ToUnixTimeSeconds(), initiator: 6);

        UpdateClan(ClanRoles.MEMBER, others: others);
        // Both challengers must keep their status. If only one duel were remembered, the other
        // challenger would be busy like member 7 and could not be answered.
        Assert.Equal(["Initiator", "Initiator", "Busy"], others.Select(member => GetDuelStatus(member.PlayerId)));
    }

    [Fact]
    public void Only_the_leader_of_a_clan_has_a_button_to_remove_a_member()
    {
        UpdateClan(ClanRoles.MEMBER, others: [CreateMember(5)]);
        Assert.DoesNotContain("button.kick_from_clan", GetButtonNames(5));

        // The same member is in the same clan; only the player's own role has changed, and the
        // buttons must be made anew for it.
        UpdateClan(ClanRoles.LEADER, others: [CreateMember(5)]);
        Assert.Contains("button.kick_from_clan", GetButtonNames(5));
    }

    /// <summary>
    /// They come first and in this order. The tests add the one button that depends on the duel at
    /// the end and compare the whole sequence.
    /// </summary>
    static readonly string[] ButtonsForEveryMember =
    [
        "button.go_to_other_player_profile",
        "button.go_to_barracks",
        "button.go_to_investments",
    ];

    string GetDuelStatus(int member) => FindMember(member).DuelStatus.Value;

    /// <summary>The buttons that the player gets when he selects this member.</summary>
    string[] GetButtonNames(int member) => [.. FindMember(member).Deeds.Select(button => button.Name)];

    /// <summary>
    /// The member must be in the latest update, since his status or buttons are read from the
    /// result at once.
    /// </summary>
    ClanMemberEntity FindMember(int id) => Storage.PlayerClan.Members.Find(member => member.ID == id);

    /// <summary>
    /// An open invitation from a clan that is neither the player's own, c1, nor the one he has
    /// applied to, c9.
    /// </summary>
    static ClanJoinRequestDTO CreateInvitation(
        string id,
        ClanRequestJoinStatus status = ClanRequestJoinStatus.OPEN,
        string clan = "c2"
    ) =>
        new()
        {
            RequestId = id,
            RequestStatus = status,
            ClanId = clan,
            Language = "en_EN",
        };

    [Fact]
    public void A_request_update_changes_only_the_requests_it_contains()
    {
        void UpdateRequests(params ClanJoinRequestDTO[] invitations) =>
            Controller.UpdateRequestData(
                new()
                {
                    PersonalReceivedRequests = [.. invitations],
                    PersonalSentRequests = [CreateInvitation("s", clan: "c9")],
                    СlanReceivedRequests = [new() { RequestId = "r", CandidatePlayerId = 3 }],
                }
            );
        string Invited() => string.Join(' ', Storage.ReceivedRequests.Keys);

        // Only leaders see who wants to join.
        UpdateClan(ClanRoles.MEMBER);
        // The third is already declined and must not be listed, so only a and b remain.
        UpdateRequests(
            CreateInvitation("a"),
            CreateInvitation("b"),
            CreateInvitation("c", ClanRequestJoinStatus.DECLINED)
        );
        var first = Storage.ReceivedRequests["a"];
        Assert.Equal("a b", Invited());
        // The update did contain a candidate, so this is empty because of the role and not for
        // want of data.
        Assert.Empty(Storage.PlayerClan.ReceivedRequests);

        UpdateClan(ClanRoles.LEADER);
        // One invitation comes with another clan id and the other is settled. The first must be
        // changed and the second removed.
        UpdateRequests(CreateInvitation("a", clan: "renamed"), CreateInvitation("b", ClanRequestJoinStatus.ACCEPTED));
        Assert.Equal("a", Invited());
        // The entry found before the update must still be the one in the list, and it must have
        // the new clan id. Whoever holds it then sees the change.
        Assert.Equal(first, Storage.ReceivedRequests["a"]);
        Assert.Equal("renamed", first.ClanId);
        // The same candidate as before, who is visible now that the player is the leader.
        Assert.Single(Storage.PlayerClan.ReceivedRequests);
        Assert.False(Storage.PlayerClan.IsShowEmptyRequestsState);

        // The two marks come from different data: c1 is the player's own clan, and c9 is the one
        // to which his sent request goes.
        Storage.InitDefaultSearchData([new() { Id = "c1", Language = "en_EN" }, new() { Id = "c9" }]);
        Assert.Equal(
            [(true, false), (false, true)],
            Storage.SearchedClans.Select(clan => (clan.IsOurClan, clan.IsRequestSent))
        );
    }

    [Fact]
    public void Missing_lists_in_clan_data_are_treated_as_empty()
    {
        // Read from JSON so that the list is null in the data itself, as opposed to a list that
        // was left at its default.
        Controller.UpdateData(
            Json.Read<Korvo.Remote.RemoteData.ClanPrivateModel>("""{"ClanPrivateInfo":{"Id":"c1","Members":null}}""")
        );
        // The player is not added by the client either: members come from the server's list alone.
        Assert.Empty(Storage.PlayerClan.Members);

        Controller.UpdateRequestData(Json.Read<JoinRequestsResultModel>("""{"PersonalSentRequests":null}"""));
        Assert.True(Storage.IsShowEmptyRequestsState);

        // The reply goes on as it was read, so it does not matter whether the reader or the
        // storage turns the null into an empty list.
        var reply = Json.Read<SearchClanResultModel>("""{"SearchResult":null}""");
        Storage.InitDefaultSearchData(reply.SearchResult);
        Assert.Empty(Storage.SearchedClans);
    }

    [Fact]
    public void A_clan_without_a_language_shows_none()
    {
        // Here the language is not null in the text but absent. Shortening it to two letters must
        // not fail.
        Controller.UpdateData(
            Json.Read<Korvo.Remote.RemoteData.ClanPrivateModel>("""{"ClanPrivateInfo":{"Id":"c1"}}""")
        );
        Assert.Equal("", Storage.PlayerClan.LanguageAlias);
    }

    /// <summary>It looks like a Latin C. These names are part of the protocol, so nobody may correct them.</summary>
    [Fact]
    public void The_names_of_a_clans_request_lists_begin_with_a_Cyrillic_letter()
    {
        // Written as an escape because the two letters cannot be told apart by eye.
        const string CyrillicEs = "\u0421";
        string json = Json.Write(new JoinRequestsResultModel());
        // The quotation marks are part of the search, so the whole name must match and not just
        // its end.
        Assert.Contains($"\"{CyrillicEs}lanReceivedRequests\"", json);
        Assert.Contains($"\"{CyrillicEs}lanSentRequests\"", json);
    }

    [Fact]
    public void Each_clan_request_gets_its_own_result()
    {
        var results = new List<string>();
        // Each failure is prepared before its request is sent and applies to that kind of request.
        // The search has none, so the server answers it normally.
        _pair.Server.Game.FailNextRequest(RemoteEventName.clan_exclude, "error_clan_leader_only");
        Controller.MemberKick(5, result => results.Add("kick " + result));
        _pair.Server.Game.FailNextRequest(RemoteEventName.clan_join, "error_clan_full");
        Controller.JoinClan(new() { ClanId = "c1" }, result => results.Add("join " + result));
        Search("otters", results);
        // All three requests are under way before the first step. The texts show that no callback
        // gets the reply of another, and that replies come in the order of the requests.
        _pair.Step(20);
        Assert.Equal(["kick error_clan_leader_only", "join error_clan_full", "found 1 for otters"], results);
    }

    [Fact]
    public void A_refused_clan_search_keeps_the_list_and_one_without_a_reply_empties_it()
    {
        var results = new List<string>();
        Search("otters", results);
        _pair.Step(20);
        Assert.Single(Storage.SearchedClans);

        Search("x", results); // The server refuses a search for a single letter.
        _pair.Step(20);
        // A refusal calls back with no reply but with the searched text, while the list still has
        // the clan found before.
        Assert.Equal(["found 1 for otters", "no result for x"], results);
        Assert.Single(Storage.SearchedClans);

        _pair.Server.FakeReplies[RemoteEventName.clan_search] = null;
        results.Clear();
        Search("owls", results);
        _pair.Step(20);
        // Without a reply the callback is not run at all, so a search that stays unanswered would
        // never end by itself here.
        Assert.Empty(results);
        Controller.EmitEmptySearchResult("owls"); // The window calls this when it has waited long enough.
        // Ends the waiting search by running its callback without a reply. Unlike a refusal, this
        // also empties the list.
        Assert.Equal(["no result for owls"], results);
        Assert.Empty(Storage.SearchedClans);
    }

    /// <summary>
    /// The name is passed twice: in the request for the server, and as the text that comes back to
    /// the callback. The latter ties each result to its own search.
    /// </summary>
    void Search(string name, List<string> results) =>
        Controller.SearchClans(
            new() { Name = name, Language = "en_EN" },
            (reply, text) =>
                results.Add(reply == null ? $"no result for {text}" : $"found {reply.SearchResult.Count} for {text}"),
            name
        );
}
