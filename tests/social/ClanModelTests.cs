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
    string Tabs => string.Join(' ', _pair.GetService<TabStorage>().ClansData.Categories.Select(tab => tab.Id));

    /// <summary>Updates the player's clan. The number of each other member is also the amount of his help.</summary>
    void UpdateClan(ClanRoles role, string language = "en_EN", int sign = 0, params int[] others) =>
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
                        .. others.Select(id => new ClanMemberDTO
                        {
                            PlayerId = id,
                            HonorPoints = id,
                            SquadRating = 100 - id,
                            Role = ClanRoles.MEMBER,
                        }),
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
        const string None = "FindClan CreateClan MyClanRequests category_item_investments";
        const string Member = "AboutClan Members AidRequests category_item_investments";
        Controller.UpdateData(new()); // No clan.
        Assert.Equal(None, Tabs);
        Assert.True(Storage.IsClanAvailable);
        Assert.False(Storage.IsInClan);

        UpdateClan(ClanRoles.MEMBER);
        var tabs = _pair.GetService<TabStorage>().ClansData;
        var clan = Storage.PlayerClan;
        UpdateClan(ClanRoles.MEMBER);
        Assert.Equal(Member, Tabs);
        Assert.Same(tabs, _pair.GetService<TabStorage>().ClansData);
        Assert.Same(clan, Storage.PlayerClan);

        UpdateClan(ClanRoles.LEADER);
        Assert.Equal(Member + " ClanRequests EditClan", Tabs);
        Assert.True(Storage.IsShowLeaderFunctionality);

        Controller.UpdateData(null); // This also means that there is no clan.
        Assert.Equal(None, Tabs);
        Assert.False(Storage.IsInClan);
    }

    [Fact]
    public void Members_keep_the_chosen_order_after_an_update()
    {
        // At first, the strongest members are at the top.
        UpdateClan(ClanRoles.MEMBER, others: [5, 7, 6, 8]);
        Assert.Equal("5 6 7 8 I", GetMemberOrder());

        // Now, those who have helped most. Member 8 has given 8 points of help, and the player himself none.
        Storage.PlayerClan.SortMembers((int)MembersSortingEnum.TOTAL_HELP);
        Assert.Equal("8 7 6 5 I", GetMemberOrder());

        UpdateClan(ClanRoles.MEMBER, others: [4, 9]);
        Assert.Equal("9 4 I", GetMemberOrder());
        Assert.Equal(3, Storage.PlayerClanMemberEntity.ClanPlace);

        string GetMemberOrder() =>
            string.Join(
                ' ',
                Storage.PlayerClan.Members.Select(member => member.IsPlayerMemberEntity ? "I" : $"{member.ID}")
            );
    }

    [Fact]
    public void The_three_members_who_have_helped_most_are_listed_separately()
    {
        UpdateClan(ClanRoles.MEMBER, others: [5, 7, 6, 8]);
        Assert.Equal([8, 7, 6], Storage.PlayerClan.AidTopMebmers.Select(member => member.ID));
    }

    [Fact]
    public void A_changed_emblem_and_language_are_shown_at_once()
    {
        UpdateClan(ClanRoles.LEADER, "ja_JP", sign: 1);
        string before = Storage.PlayerClan.ClanHeraldic.MainImageKey;
        Assert.Equal("JA", Storage.PlayerClan.LanguageAlias); // The first letters, because the game has no Japanese.

        UpdateClan(ClanRoles.LEADER, "zh-CN", sign: 2);
        Assert.NotEqual(before, Storage.PlayerClan.ClanHeraldic.MainImageKey);
        Assert.Equal("CN", Storage.PlayerClan.LanguageAlias); // The abbreviation for one of the game's languages.
    }

    [Fact]
    public void A_duel_with_a_member_is_kept_after_a_clan_update()
    {
        UpdateClan(ClanRoles.MEMBER, others: [5, 7]);
        foreach (var member in Storage.PlayerClan.Members)
            member.DuelStatus.Value = "Available";
        string GetDuelStatus(int id) => Storage.PlayerClan.Members.Find(member => member.ID == id).DuelStatus.Value;
        string GetDeedNames(int id) =>
            string.Join(
                ' ',
                Storage.PlayerClan.Members.Find(member => member.ID == id).Deeds.Select(deed => deed.Name)
            );
        Assert.EndsWith(" button.duel", GetDeedNames(5));
        Assert.DoesNotContain("button.kick_from_clan", GetDeedNames(5)); // Only the leader can do this.

        _pair
            .GetService<FriendsDuelController>()
            .DuelInvite("b1", DateTimeOffset.UtcNow.AddDays(1).ToUnixTimeSeconds(), initiator: 5);
        Assert.Equal("Initiator", GetDuelStatus(5));
        Assert.Equal("Busy", GetDuelStatus(7));

        UpdateClan(ClanRoles.MEMBER, others: [5, 7]);
        Assert.Equal("Initiator", GetDuelStatus(5));
        Assert.EndsWith(" friends.fight", GetDeedNames(5));

        _pair.GetService<FriendsDuelController>().CompleteDuel("b1");
        Assert.Equal("Available", GetDuelStatus(5));
    }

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
        UpdateRequests(
            CreateInvitation("a"),
            CreateInvitation("b"),
            CreateInvitation("c", ClanRequestJoinStatus.DECLINED)
        );
        var first = Storage.ReceivedRequests["a"];
        Assert.Equal("a b", Invited());
        Assert.Empty(Storage.PlayerClan.ReceivedRequests);

        UpdateClan(ClanRoles.LEADER);
        UpdateRequests(CreateInvitation("a", clan: "renamed"), CreateInvitation("b", ClanRequestJoinStatus.ACCEPTED));
        Assert.Equal("a", Invited());
        Assert.Equal(first, Storage.ReceivedRequests["a"]);
        Assert.Equal("renamed", first.ClanId);
        Assert.Single(Storage.PlayerClan.ReceivedRequests);
        Assert.False(Storage.PlayerClan.IsShowEmptyRequestsState);

        Storage.InitDefaultSearchData([new() { Id = "c1", Language = "en_EN" }, new() { Id = "c9" }]);
        Assert.Equal(
            [(true, false), (false, true)],
            Storage.SearchedClans.Select(clan => (clan.IsOurClan, clan.IsRequestSent))
        );
    }

    [Fact]
    public void Missing_lists_in_clan_data_are_treated_as_empty()
    {
        Controller.UpdateData(
            Json.Read<Korvo.Remote.RemoteData.ClanPrivateModel>("""{"ClanPrivateInfo":{"Id":"c1","Members":null}}""")
        );
        Controller.UpdateRequestData(Json.Read<JoinRequestsResultModel>("""{"PersonalSentRequests":null}"""));
        Storage.InitDefaultSearchData(Json.Read<SearchClanResultModel>("""{"SearchResult":null}""").SearchResult);
        Assert.Empty(Storage.PlayerClan.Members);
        Assert.Equal("", Storage.PlayerClan.LanguageAlias);
        Assert.True(Storage.IsShowEmptyRequestsState);
    }

    /// <summary>It looks like a Latin C.</summary>
    [Fact]
    public void The_names_of_a_clans_request_lists_begin_with_a_Cyrillic_letter()
    {
        const string CyrillicEs = "\u0421";
        string json = Json.Write(new JoinRequestsResultModel());
        Assert.Contains($"\"{CyrillicEs}lanReceivedRequests\"", json);
        Assert.Contains($"\"{CyrillicEs}lanSentRequests\"", json);
    }

    [Fact]
    public void Each_clan_request_gets_its_own_result()
    {
        var results = new List<string>();
        _pair.Server.Game.FailNextRequest(RemoteEventName.clan_exclude, "error_clan_leader_only");
        Controller.MemberKick(5, result => results.Add("kick " + result));
        _pair.Server.Game.FailNextRequest(RemoteEventName.clan_join, "error_clan_full");
        Controller.JoinClan(new() { ClanId = "c1" }, result => results.Add("join " + result));
        Search("otters", results);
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
        Assert.Equal("no result for x", results[^1]);
        Assert.Single(Storage.SearchedClans);

        _pair.Server.FakeReplies[RemoteEventName.clan_search] = null;
        Search("owls", results);
        _pair.Step(20);
        Controller.EmitEmptySearchResult("owls"); // The window calls this when it has waited long enough.
        Assert.Equal("no result for owls", results[^1]);
        Assert.Empty(Storage.SearchedClans);
    }

    void Search(string name, List<string> results) =>
        Controller.SearchClans(
            new() { Name = name, Language = "en_EN" },
            (reply, text) =>
                results.Add(reply == null ? $"no result for {text}" : $"found {reply.SearchResult.Count} for {text}"),
            name
        );
}
