/*
 * Checks what the server answers and what it pushes when players found, join, search, run and
 * leave clans. Each test sends requests through test clients, compares the error text of the
 * reply, and then reads the clan or the join requests from the last push, so it sees what a client
 * was told. RunTurn goes around the requests to prepare or read the server's state directly, and
 * Server.Step lets time pass for expiry and for what the neighbours do. Within a test the steps
 * build on each other: membership, blocks and open requests carry over, so moving a step changes
 * what the later ones expect.
 */
namespace Korvo.Tests.Social;

using Korvo.Game.DTO;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Remote.RemoteData;
using Korvo.Tests.Server;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's rules for clans, with two players and the neighbours.</summary>
public sealed class ClanRuleTests() : ServerFixture(BuiltContent.Game)
{
    /// <summary>
    /// Answers travel as text in NewStatus, while the status in a push is compared with
    /// ClanRequestJoinStatus.
    /// </summary>
    const string Accepted = "ACCEPTED";
    const string Declined = "DECLINED";

    /// <summary>
    /// The defaults describe a closed clan without a minimal power, so a join only leaves a request
    /// until the leader answers. A second clan in the same test needs another name and tag, because
    /// both must be unique.
    /// </summary>
    static ClanCreateModel CreateClanModel(
        string name = "The Mended Pots",
        string tag = "pots",
        bool isOpen = false,
        int power = 0
    ) =>
        new()
        {
            FullName = name,
            ShortName = tag,
            Language = "en_EN",
            Crest = new() { Patterns = [0, 0], Colors = [0, 0] },
            AutoJoin = isOpen,
            MinimalPower = power,
            Desc = "We mend.",
            PrivateDesc = "Soup at six.",
        };

    static int GetId(TestClient player) => player.Player.ID;

    /// <summary>Creates a clan after giving the player the money for it, and returns its id.</summary>
    string CreateClan(TestClient player, ClanCreateModel plan)
    {
        // Must come before the request, which is otherwise refused with ERROR_NO_MONEY.
        RunTurn(player, turn => turn.GrantBeyondLimits(turn.Config.ClanCreatePrice));
        Assert.Equal("ok", player.SendRequest(clan_create, plan).Error);
        // The id is taken from the push and not from the reply, so the helper also relies on the
        // server sending the new clan to its founder.
        return GetClan(player).Id;
    }

    /// <summary>
    /// Uses the same event as Invite, but names the clan and no inviter. The answer "ok" can mean
    /// that the player is in or only that his request is open, so tests that need to know also look
    /// at GetClan.
    /// </summary>
    static string Join(TestClient player, string clan) =>
        player.SendRequest(clan_join, new ClanJoinRequestModel { Candidate = GetId(player), ClanId = clan }).Error;

    /// <summary>
    /// Names the inviter but no clan. If the candidate has already asked to join, the invitation
    /// completes the join instead of waiting for an answer.
    /// </summary>
    static string Invite(TestClient leader, int whom) =>
        leader.SendRequest(clan_join, new ClanJoinRequestModel { Candidate = whom, Inviter = GetId(leader) }).Error;

    /// <summary>
    /// Serves both directions: a leader answers a request, a candidate answers an invitation, and a
    /// player can withdraw his own request by declining it.
    /// </summary>
    static string AnswerRequest(TestClient player, string request, string status) =>
        player
            .SendRequest(
                clan_join_request_change_status,
                new ClanRequestChangeStatusModel { RequestId = request, NewStatus = status }
            )
            .Error;

    /// <summary>The player's clan in the last update that he received; null if he has none.</summary>
    static ClanPrivateData GetClan(TestClient player)
    {
        // Sends no request itself, so a change made through RunTurn shows up here only once the
        // server has pushed it.
        return Json.Read<ClanPrivateModel>(player.GetLastPush(clan_get_member_info)).ClanPrivateInfo;
    }

    /// <summary>The members that the player sees. The leader has a star.</summary>
    static string DescribeMembers(TestClient player) =>
        string.Join(' ', GetClan(player)?.Members.Select(DescribeMember) ?? []);

    /// <summary>
    /// If player 7 leads and player 8 is a member, the list reads "7* 8". It keeps the order of the
    /// push, so comparing the text checks the order as well as the leader.
    /// </summary>
    static string DescribeMember(ClanMemberDTO member) =>
        member.PlayerId + (member.Role == ClanRoles.LEADER ? "*" : "");

    /// <summary>
    /// The personal lists hold what the player sent or received himself, the clan lists what his
    /// clan did. One invitation is therefore in the leader's СlanSentRequests and in the
    /// candidate's PersonalReceivedRequests, with the same id. The names of the clan lists start
    /// with a Cyrillic letter, so a Latin C does not match them.
    /// </summary>
    static JoinRequestsResultModel GetJoinRequests(TestClient player)
    {
        return Json.Read<JoinRequestsResultModel>(player.GetLastPush(clan_get_join_requests));
    }

    [Fact]
    public void Two_players_can_found_share_and_leave_a_clan()
    {
        // This has to be Ada's first step, while she cannot pay; CreateClan below gives her the
        // price.
        string poor = Ada.SendRequest(clan_create, CreateClanModel()).Error;
        Assert.Equal(ServerError.ERROR_NO_MONEY, poor);
        Assert.Null(GetClan(Ada));

        string clan = CreateClan(Ada, CreateClanModel(isOpen: true));
        // The tag was sent as "pots", so this checks that the server turns it into capitals.
        Assert.Equal("POTS", GetClan(Ada).ShortName);
        RunTurn(Ada, turn => turn.FindClan().FindMember(GetId(Ada)).Power = 1); // As if her squad had become stronger.
        Assert.Equal("ok", Join(Bob, clan));

        string both = $"{GetId(Ada)}* {GetId(Bob)}";
        Assert.Equal(both, DescribeMembers(Ada));
        Assert.Equal(both, DescribeMembers(Bob));
        var shown = GetClan(Bob);
        // Compares two values from the same push instead of a fixed number, so the check holds
        // whatever the squads are worth.
        Assert.Equal(shown.Members.Sum(member => member.SquadRating), shown.ClanPower);
        // Announces a changed profile, after which the public view must give the same total that
        // Bob has already seen as a member.
        RunTurn(Ada, turn => turn.Publish(new PublicProfileChanged()));
        var seen = Bob.SendRequest<PublicClanInfoRemoteModel>(
            clan_get_public_info,
            new ClanPublicInfoModel { ClanId = clan }
        );
        Assert.Equal(shown.ClanPower, seen.ClanPublicInfo.ClanPower);

        // Both players see the clan's channel and its messages, and others do not.
        Bob.SendRequest(RemoteEventName.chat, new SendChatMessageData { Channel = "clan_" + clan, Message = "Soup!" });
        // The channel's name is "clan_" followed by the clan's id. Ada gets the message without
        // asking for it.
        Assert.Contains("chat", Ada.TakeEventNames());
        using var stranger = SignIn("eve");
        Assert.Equal("error_no_channel", SendRequest(stranger, chat_get, "clan_" + clan));

        Assert.Equal(
            "ok",
            Ada.SendRequest(
                clan_change_leader,
                new ChangeClanLeaderModel { NewLeader = GetId(Bob), ClanId = clan }
            ).Error
        );
        // Only the star moves. Ada stays first in the list, so the first member is not necessarily
        // the leader.
        Assert.Equal($"{GetId(Ada)} {GetId(Bob)}*", DescribeMembers(Bob));
        Assert.Equal("ok", SendRequest(Bob, clan_leave));
        // Bob left while he was the leader, and the role went to the remaining member without a
        // request.
        Assert.Equal($"{GetId(Ada)}*", DescribeMembers(Ada));
        Assert.Equal("", DescribeMembers(Bob));
        // The last member's departure ends the clan, which is why its id is refused in the next
        // step.
        Assert.Equal("ok", SendRequest(Ada, clan_leave));
        Assert.Equal("error_clan_gone", Join(Bob, clan));
        CreateClan(Bob, CreateClanModel()); // Its name and tag are free again.
    }

    [Fact]
    public void Clan_members_can_challenge_everyone_in_the_clan_who_has_not_blocked_them()
    {
        // FriendId names the opponent although the two are not friends here; the shared clan is
        // what permits the duel.
        string Challenge(TestClient who, TestClient whom) =>
            who.SendRequest(try_create_duel_battle, new DuelClientRequestModel { FriendId = GetId(whom) }).Error;
        // Reads the list pushed to the challenger, so it also checks that he hears of changes to
        // the other player. Both must be in the same clan, or the lookup finds nothing and the
        // test stops with an exception.
        bool CanBeChallenged(TestClient whom, TestClient by) =>
            GetClan(by).Members.Find(member => member.PlayerId == GetId(whom)).CanHaveDuel;
        void OpenArena(TestClient player) =>
            player.SendRequest(
                RemoteEventName.chat,
                new SendChatMessageData { Channel = "general", Message = "!adm arena" }
            );

        OpenArena(Ada);
        string clan = CreateClan(Ada, CreateClanModel(isOpen: true));
        // Bob's arena is closed at this point too, but the refusal expected is the one about
        // strangers.
        Assert.Equal("error_duel_strangers", Challenge(Bob, Ada));
        Assert.Equal("ok", Join(Bob, clan));
        Assert.False(CanBeChallenged(Bob, by: Ada)); // Because his arena is still closed.
        OpenArena(Bob);
        Assert.True(CanBeChallenged(Bob, by: Ada));
        Assert.True(CanBeChallenged(Ada, by: Bob));

        // When Ada blocks Bob, his challenge ends, and he cannot make another one. She still can.
        Assert.Equal("ok", Challenge(Bob, Ada));
        Ada.SendRequest(friends_block, new FriendsClientRequestModel { FriendId = GetId(Bob) });
        Assert.Contains("cancel_battle_duel", Ada.TakeEventNames());
        Assert.Equal("error_duel_unwilling", Challenge(Bob, Ada));
        Assert.Equal("ok", Challenge(Ada, Bob));

        // When Bob leaves the clan, her challenge ends, too.
        Ada.SkipEvents();
        // The earlier events were skipped just before, so the cancellation found below belongs to
        // Bob's departure and not to the block.
        Assert.Equal("ok", SendRequest(Bob, clan_leave));
        Assert.Contains("cancel_battle_duel", Ada.TakeEventNames());
    }

    /// <summary>
    /// One pair of players goes through the whole life of requests in a closed clan: declined,
    /// accepted, refused because of a block, matched by the other side, and expired.
    /// </summary>
    [Fact]
    public void Join_requests_and_invitations_are_visible_to_both_sides_until_answered()
    {
        string clan = CreateClan(Ada, CreateClanModel());
        Assert.Equal("ok", Join(Bob, clan));
        // A second request is refused while the first is open, so the lists below hold exactly one
        // entry and Single can be used.
        Assert.Equal("error_clan_asked", Join(Bob, clan));
        string request = GetJoinRequests(Ada).СlanReceivedRequests.Single().RequestId;
        Assert.Equal(request, GetJoinRequests(Bob).PersonalSentRequests.Single().RequestId);
        Assert.Equal("error_bad_request", AnswerRequest(Bob, request, Accepted)); // Nobody can accept his own request.

        Assert.Equal("ok", AnswerRequest(Ada, request, Declined));
        // Clients keep requests that an update does not name, so a closed one must be sent with its new status.
        Assert.Equal(ClanRequestJoinStatus.DECLINED, GetJoinRequests(Bob).PersonalSentRequests.Single().RequestStatus);
        // An answer is final: once declined, the request cannot be accepted any more.
        Assert.Equal("error_clan_request_gone", AnswerRequest(Ada, request, Accepted));

        // The declined request does not stand in the way of an invitation to the same player.
        Assert.Equal("ok", Invite(Ada, GetId(Bob)));
        Assert.Equal("error_clan_invited", Invite(Ada, GetId(Bob)));
        string invitation = GetJoinRequests(Bob).PersonalReceivedRequests.Single().RequestId;
        // The inviter cannot accept in the candidate's place, just as Bob could not accept his own
        // request.
        Assert.Equal("error_bad_request", AnswerRequest(Ada, invitation, Accepted));
        // The type "REQUEST" covers only what players have asked for. The invitation must survive
        // this, since Bob accepts it in the next step.
        Assert.Equal(
            "ok",
            Ada.SendRequest(clan_decline_all_join_requests, new DeclineAllJoinRequestModel { Type = "REQUEST" }).Error
        );
        Assert.Equal("ok", AnswerRequest(Bob, invitation, Accepted));
        Assert.Equal($"{GetId(Ada)}* {GetId(Bob)}", DescribeMembers(Ada));
        Assert.Equal(ClanRequestJoinStatus.ACCEPTED, GetJoinRequests(Ada).СlanSentRequests.Single().RequestStatus);

        Assert.Equal("ok", Ada.SendRequest(clan_exclude, new ExcludeFromClanModel { CandidateId = GetId(Bob) }).Error);
        // The excluded player is told as well: his last push no longer contains a clan.
        Assert.Null(GetClan(Bob));

        // A player whom the leader has blocked cannot ask to join.
        Ada.SendRequest(friends_block, new FriendsClientRequestModel { FriendId = GetId(Bob) });
        Assert.Equal("error_clan_unwilling", Join(Bob, clan));
        // Adding Bob as a friend lifts the block. Without this step his request further down would
        // be refused again.
        Ada.SendRequest(friends_add, new FriendsClientRequestModel { FriendId = GetId(Bob) });

        // A player does not get invitations from a leader whom he has blocked.
        Bob.SendRequest(friends_block, new FriendsClientRequestModel { FriendId = GetId(Ada) });
        Assert.Equal("error_clan_candidate_unwilling", Invite(Ada, GetId(Bob)));
        Bob.SendRequest(friends_add, new FriendsClientRequestModel { FriendId = GetId(Ada) });

        // If both sides request the same, no answer is necessary.
        Assert.Equal("ok", Join(Bob, clan));
        Assert.Equal("ok", Invite(Ada, GetId(Bob)));
        Assert.Equal($"{GetId(Ada)}* {GetId(Bob)}", DescribeMembers(Bob));

        // Old requests are deleted.
        Server.Step(TimeSpan.FromDays(4));
        // Looks at the records themselves and does not filter by status, so answered requests must
        // be gone as well as open ones.
        Assert.Empty(RunTurn(Ada, turn => turn.GetRecords<JoinRequest>().Where(nameof(JoinRequest.Clan), clan)));
    }

    [Fact]
    public void Invalid_clan_requests_are_refused_and_change_nothing()
    {
        // The clan is open but asks for more power than Bob has, which shows that the minimum also
        // applies where no consent is needed.
        string clan = CreateClan(Ada, CreateClanModel(isOpen: true, power: 50_000));
        // Bob can pay for a clan, so the refusals below come from the plans and not from a lack of
        // money.
        RunTurn(Bob, turn => turn.GrantBeyondLimits(turn.Config.ClanCreatePrice));
        Assert.Equal("error_clan_power", Join(Bob, clan));
        // Each plan differs from a valid one in a single point. Names and tags are compared
        // without regard to case, and the invisible characters U+FE0F and U+200D do not make a
        // name different. A description of 201 characters is too long, while 200 emoji, which are
        // 400 UTF-16 units, pass further down.
        var refused = new[]
        {
            (CreateClanModel("the mended POTS", "lids"), "error_clan_name_taken"),
            (CreateClanModel("The Mended\uFE0F Po\u200Dts", "lids"), "error_clan_name_taken"),
            (CreateClanModel("The Broken Lids", "PotS"), "error_clan_tag_taken"),
            (CreateClanModel("  x ", "lids"), "error_clan_name"),
            (CreateClanModel(new('x', 25), "lids"), "error_clan_name"),
            (CreateClanModel("The Broken Lids", "l!d"), "error_clan_tag"),
            (
                CreateChangedModel(plan => plan.Crest = new() { Patterns = [0, 99], Colors = [0, 0] }),
                "error_clan_emblem"
            ),
            (
                CreateChangedModel(plan => plan.Crest = new() { Patterns = [0, 0], Colors = [-1, 0] }),
                "error_clan_emblem"
            ),
            (CreateChangedModel(plan => plan.Crest = new() { Patterns = [0] }), "error_clan_emblem"),
            (CreateChangedModel(plan => plan.MinimalPower = -1), "error_clan_minimal_power"),
            (CreateChangedModel(plan => plan.Desc = new('x', 201)), "error_clan_description"),
        };
        // If one plan were accepted, Bob would have a clan and the next plan would fail for that
        // reason instead of its own.
        foreach (var (plan, error) in refused)
            Assert.Equal(error, Bob.SendRequest(clan_create, plan).Error);
        Assert.Null(GetClan(Bob));
        // An emoji counts as one character, as in the client's forms.
        Assert.Equal(
            "ok",
            Ada.SendRequest(
                clan_edit,
                CreateChangedModel(plan => plan.Desc = string.Concat(Enumerable.Repeat("\U0001F372", 200)))
            ).Error
        );
        Assert.Equal(ServerError.ERROR_NO_CLAN, SendRequest(Bob, clan_leave));

        // A member cannot do what only the leader may do.
        Assert.Equal("ok", Ada.SendRequest(clan_edit, CreateClanModel(isOpen: true)).Error);
        Assert.Equal("ok", Join(Bob, clan));
        // The same kinds of order succeed when a leader gives them, so what is tested is Bob's
        // missing role.
        var orders = new (RemoteEventName Name, IRemoteData Order)[]
        {
            (clan_edit, CreateClanModel("The Broken Lids", "lids")),
            (clan_exclude, new ExcludeFromClanModel { CandidateId = GetId(Ada) }),
            (clan_change_leader, new ChangeClanLeaderModel { NewLeader = GetId(Bob), ClanId = clan }),
            (
                clan_join,
                new ClanJoinRequestModel
                {
                    Inviter = GetId(Bob),
                    Candidate = RunTurn(Bob, turn => turn.GetNeighbours()[0]),
                }
            ),
            (clan_decline_all_join_requests, new DeclineAllJoinRequestModel { Type = "ANY" }),
        };
        foreach (var (name, order) in orders)
            Assert.Equal("error_clan_leader_only", Bob.SendRequest(name, order).Error);
        // This is the valid plan that the refused ones were derived from, so only Bob's membership
        // can be the reason.
        Assert.Equal(
            "error_clan_already_in",
            Bob.SendRequest(clan_create, CreateClanModel("The Broken Lids", "lids")).Error
        );

        // Nobody can join a full clan, even if the leader agrees.
        using var eve = SignIn("eve");
        Assert.Equal(
            "error_clan_no_member",
            Ada.SendRequest(
                clan_change_leader,
                new ChangeClanLeaderModel { NewLeader = GetId(eve), ClanId = clan }
            ).Error
        );
        // Closed for a moment so that Eve's join stays an open request, then opened again so that
        // the neighbours can enter without an answer. Editing the clan does not settle her
        // request.
        Assert.Equal("ok", Ada.SendRequest(clan_edit, CreateClanModel()).Error);
        Assert.Equal("ok", Join(eve, clan));
        Assert.Equal("ok", Ada.SendRequest(clan_edit, CreateClanModel(isOpen: true)).Error);
        string request = GetJoinRequests(Ada).СlanReceivedRequests.Single().RequestId;
        RunTurn(
            Ada,
            turn =>
            {
                // Ada and Bob already take two places: with a limit of 10, eight neighbours would
                // have to join. The replies are not checked here, but the clan would not be full
                // below if one of them had been refused.
                foreach (int id in turn.GetNeighbours().Take(turn.Content.Tables.Clans.Members - 2))
                    turn.ForPlayer(id)
                        .ExecuteRequest(clan_join, new ClanJoinRequestModel { Candidate = id, ClanId = clan });
            }
        );
        // All three ways in are closed: asking, being invited, and having an older request
        // accepted. The player and the leader get different errors.
        Assert.Equal("error_clan_full", Join(eve, clan));
        Assert.Equal("error_clan_own_full", Invite(Ada, GetId(eve)));
        Assert.Equal("error_clan_own_full", AnswerRequest(Ada, request, Accepted));

        // Starts from a plan with an unused name and tag, so the change is the only thing that can
        // be refused.
        static ClanCreateModel CreateChangedModel(Action<ClanCreateModel> change)
        {
            var plan = CreateClanModel("The Broken Lids", "lids");
            change(plan);
            return plan;
        }
    }

    /// <summary>
    /// Eve leads a clan too, so the refusals show that the role alone is not enough; the request or
    /// member must belong to her clan.
    /// </summary>
    [Fact]
    public void Leaders_decide_only_about_their_own_clan()
    {
        string clan = CreateClan(Ada, CreateClanModel());
        using var eve = SignIn("eve");
        CreateClan(eve, CreateClanModel("The Broken Lids", "lids"));
        Assert.Equal("ok", Join(Bob, clan));

        string request = GetJoinRequests(Bob).PersonalSentRequests.Single().RequestId;
        // A request to another clan gets the same answer as one that is already closed.
        Assert.Equal("error_clan_request_gone", AnswerRequest(eve, request, Accepted));
        Assert.Equal("error_clan_request_gone", AnswerRequest(eve, request, Declined));

        // Also proves that Eve's two attempts left the request open.
        Assert.Equal("ok", AnswerRequest(Ada, request, Accepted));
        Assert.Equal(
            "error_clan_no_member",
            eve.SendRequest(clan_exclude, new ExcludeFromClanModel { CandidateId = GetId(Bob) }).Error
        );
    }

    /// <summary>
    /// A request and an invitation for the same clan are open together but concern different
    /// players, so they must not be matched as consent from both sides.
    /// </summary>
    [Fact]
    public void An_invited_player_who_has_not_asked_to_join_does_not_join_at_once()
    {
        string clan = CreateClan(Ada, CreateClanModel());
        using var mia = SignIn("mia");
        Assert.Equal("ok", Join(Bob, clan));
        Assert.Equal("ok", Invite(Ada, GetId(mia)));
        Assert.Null(GetClan(mia)); // Only Bob has asked.
    }

    /// <summary>
    /// The power keeps clans whose own minimum is at least that high; it is not the power of the
    /// searching player. With 0 and isFree false, neither filter leaves anything out.
    /// </summary>
    static List<PublicClanDTO> Search(
        TestClient player,
        string name,
        string language = "en_EN",
        int power = 0,
        bool isFree = false
    ) =>
        player
            .SendRequest<SearchClanResultModel>(
                clan_search,
                new ClanSearchModel
                {
                    Name = name,
                    Language = language,
                    MinimalPower = power,
                    FreeEnter = isFree,
                }
            )
            .SearchResult;

    [Fact]
    public void A_new_player_gets_a_list_of_clans_and_can_join_the_first_at_once()
    {
        var suggested = Ada.SendRequest<SearchClanResultModel>(
            clan_get_selection_public_info,
            new BaseClanRequestModel()
        ).SearchResult;

        const int LengthOfList = 12;
        Assert.Equal(LengthOfList, suggested.Count);
        const int FewestMembers = 5;
        Assert.All(suggested, clan => Assert.InRange(clan.MembersCount, FewestMembers, int.MaxValue));
        Assert.All(suggested, clan => Assert.True(clan.ClanPower > 0, clan.Name));
        // The answer "ok" would also come from a closed clan, so the next line checks that Ada is
        // really a member.
        Assert.Equal("ok", Join(Ada, suggested[0].Id));
        Assert.Equal(suggested[0].Id, GetClan(Ada).Id);
    }

    /// <summary>
    /// Single fails if the search is too strict and finds nothing, and also if it is so tolerant
    /// that a second clan matches.
    /// </summary>
    [Theory]
    [InlineData("OTTER")]
    [InlineData("RİVER")] // With a Turkish letter.
    [InlineData("ottr")] // With a typing error.
    public void A_clan_is_found_by_an_inexact_part_of_its_name(string text) =>
        Assert.Equal("River Otters", Search(Ada, text).Single().Name);

    /// <summary>
    /// Both searches use the same text, so the second one proves that the clan exists and that only
    /// the language hid it in the first.
    /// </summary>
    [Fact]
    public void A_clan_search_only_finds_clans_with_the_selected_language()
    {
        const string GermanClan = "kessel";
        Assert.Empty(Search(Ada, GermanClan, language: "en_EN"));
        Assert.Single(Search(Ada, GermanClan, language: "de_DE"));
    }

    [Fact]
    public void A_clan_search_can_be_limited_to_open_clans_or_to_those_for_strong_players()
    {
        const int Power = 600;
        // The unfiltered result is the reference: the same conditions are applied to it here and
        // must agree with the server's filters.
        var all = Search(Ada, "the");
        var open = all.FindAll(clan => clan.AutoJoin);
        var forStrongPlayers = all.FindAll(clan => clan.MinimalPower >= Power);

        // Each filter has something to find, and something to leave out.
        Assert.InRange(open.Count, 1, all.Count - 1);
        Assert.InRange(forStrongPlayers.Count, 1, all.Count - 1);

        // Strict equivalence allows neither missing nor additional clans, but ignores their order.
        Assert.Equivalent(open, Search(Ada, "the", isFree: true), strict: true);
        Assert.Equivalent(forStrongPlayers, Search(Ada, "the", power: Power), strict: true);
    }

    /// <summary>
    /// Three letters are enough, as the searches for "the" show.
    /// </summary>
    [Fact]
    public void A_clan_search_for_two_letters_is_refused() =>
        Assert.Equal("error_clan_search", Ada.SendRequest(clan_search, new ClanSearchModel { Name = "ot" }).Error);

    [Fact]
    public void Neighbours_accept_requests_invite_players_and_ask_to_join_their_clan()
    {
        // Needs a clan that is closed but has no minimal power, so that Ada's request is accepted
        // for certain to be answered by a neighbour and not refused for weakness.
        var closed = Ada.SendRequest<SearchClanResultModel>(clan_get_selection_public_info, new BaseClanRequestModel())
            .SearchResult.First(clan => !clan.AutoJoin && clan.MinimalPower == 0);
        Assert.Equal("ok", Join(Ada, closed.Id));
        Assert.Null(GetClan(Ada));
        // Gives the neighbour who leads the clan time to answer the request.
        Server.Step(TimeSpan.FromSeconds(15));
        Assert.Equal(closed.Id, GetClan(Ada).Id);

        // A neighbour whom the player has blocked stays away, but does not prevent others from coming.
        RunTurn(
            Bob,
            turn =>
            {
                turn.Account.Info.Level = Neighbourhood.FirstLevel;
                var leaders = turn.Content.Tables.Clans.Clans.Select(founded =>
                    turn.GetRecords<Clan>().Find(founded.Id).Leader
                );
                // Neighbours without a clan; they are the ones who can ask to join the player's
                // clan later.
                var free = turn.GetNeighbours().Where(id => turn.ForPlayer(id).FindClan() == null);
                // Leaves one leader and one free neighbour unblocked. The leader accounts for the
                // single invitation below, and the free neighbour for the single request to Bob's
                // clan.
                turn.Account.FriendLists.Blocked.AddRange([.. leaders.SkipLast(1), .. free.SkipLast(1)]);
            }
        );
        using var back = SignIn("bob");
        Server.Step(TimeSpan.FromMinutes(5));
        Assert.Equal(ClanRequestJoinStatus.OPEN, GetJoinRequests(back).PersonalReceivedRequests.Single().RequestStatus);

        // Founding a clan of his own settles the invitation that was still open, which the next
        // check sees as declined.
        string clan = CreateClan(back, CreateClanModel());
        Assert.Equal(
            ClanRequestJoinStatus.DECLINED,
            GetJoinRequests(back).PersonalReceivedRequests.Single().RequestStatus
        );
        Server.Step(TimeSpan.FromHours(1));
        var visitor = GetJoinRequests(back).СlanReceivedRequests.Single();
        Assert.Equal("ok", AnswerRequest(back, visitor.RequestId, Accepted));
        // Chosen after the visitor has been accepted, so this is a different neighbour.
        int free = RunTurn(back, turn => turn.GetNeighbours().First(id => turn.ForPlayer(id).FindClan() == null));
        Assert.Equal("ok", Invite(back, free));
        Server.Step(TimeSpan.FromSeconds(15));
        // Bob, the visitor who asked, and the neighbour who was invited.
        Assert.Equal(3, GetClan(back).Members.Count);

        // The neighbours wait some days for the player to return, and then leave the clan.
        Assert.Equal("ok", SendRequest(back, clan_leave));
        Server.Step(TimeSpan.FromDays(2));
        Assert.Equal(clan, RunTurn(back, turn => turn.ForPlayer(free).FindClan()?.Id));
        // Brings the time since Bob left to four days. The neighbour was still there after two, so
        // the wait ends somewhere between.
        Server.Step(TimeSpan.FromDays(2));
        Assert.Null(RunTurn(back, turn => turn.ForPlayer(free).FindClan()));
    }

    [Fact]
    public void Deleting_an_account_removes_it_from_its_clan_and_closes_its_requests()
    {
        string clan = CreateClan(Ada, CreateClanModel(isOpen: true));
        using TestClient eve = SignIn("eve"),
            mia = SignIn("mia");
        // Bob must join before Mia, because the order of joining decides who follows Ada as the
        // leader.
        Assert.Equal("ok", Join(Bob, clan));
        Assert.Equal("ok", Join(mia, clan));

        RunTurn(Ada, turn => turn.Publish(new AccountDeleted()));
        // The member who has been there for the longest time is the leader now.
        Assert.Equal($"{GetId(Bob)}* {GetId(mia)}", DescribeMembers(Bob));

        // The invitation is left unanswered, so that deleting Eve's account has something to
        // close.
        Assert.Equal("ok", Invite(Bob, GetId(eve)));
        RunTurn(eve, turn => turn.Publish(new AccountDeleted()));
        Assert.Equal(ClanRequestJoinStatus.DECLINED, GetJoinRequests(Bob).СlanSentRequests.Single().RequestStatus);
    }

    /// <summary>The damaged data stays as it is, so that it can be repaired.</summary>
    [Fact]
    public void Damaged_records_are_kept_and_do_not_block_other_players()
    {
        // The clan is closed, so Bob's request stays open and refers to a clan and a player that
        // both become unreadable.
        string clan = CreateClan(Ada, CreateClanModel());
        Assert.Equal("ok", Join(Bob, clan));
        Assert.NotEmpty(Search(Ada, "otters"));
        RunTurn(Bob, turn => turn.RenamePlayer("Bob"));
        // The first creation succeeds. The same call must give null later, when the record behind
        // the name is damaged.
        Assert.NotNull(RunTurn(Bob, turn => turn.CreateUser("bob", [], [])));

        // Damages Bob's name, his account on the web, the otters' clan and Ada's.
        const long Damaged = 4;
        // Writes to the store directly, past the server. The id 'bob' matches two records and the
        // clans one each, which makes four; the kind ClanHunt is excepted by the condition.
        Server.Store.QueryScalar(
            "UPDATE records SET body = '{damaged' WHERE kind != 'ClanHunt' AND id IN ('bob', 'clan_otters', ?1)",
            clan
        );
        Assert.Equal(Damaged, CountDamagedRecords());
        // The server has to start from the damaged store, and the players sign in again with new
        // clients.
        RestartServer();

        using TestClient ada = SignIn("ada"),
            bob = SignIn("bob");
        string ownRequest = GetJoinRequests(bob).PersonalSentRequests.Single().RequestId;
        Assert.Equal("ok", AnswerRequest(bob, ownRequest, Declined)); // Bob withdraws it.
        // The search must pass over the unreadable clan and still return the others.
        Assert.NotEmpty(Search(ada, "the"));
        // The inner call runs first, so the clan exists before Ada joins it. She can do so
        // although the record of her old clan is unreadable.
        Assert.Equal("ok", Join(ada, CreateClan(bob, CreateClanModel("The New Pots", "new", isOpen: true))));

        // The names and the clan's id are still in use.
        for (int tries = 0; tries < 2; tries++)
        {
            // Everything here is tried twice, so that a first failure which quietly freed the name
            // or the id would be noticed by the second attempt.
            Assert.Equal("error_name_taken", GetTurnError(ada, turn => turn.RenamePlayer("Bob")));
            Assert.Null(RunTurn(ada, turn => turn.CreateUser("bob", [], [])));
            Assert.Equal(
                nameof(UnreadableDocumentException),
                GetTurnError(ada, turn => turn.GetRecords<Clan>().Add(new() { Id = clan }))
            );
        }
        // The same count as before means that none of the damaged bodies was overwritten or
        // removed by the steps above.
        Assert.Equal(Damaged, CountDamagedRecords());

        // The scalar comes back as an object, which is why the expected number is a long: a boxed
        // long does not equal a boxed int.
        object CountDamagedRecords() =>
            Server.Store.QueryScalar("SELECT count(*) FROM records WHERE body = '{damaged'");
    }

    /// <summary>
    /// The same save is loaded for two players, so a clan id taken over unchanged would put both
    /// into one clan.
    /// </summary>
    [Fact]
    public void Each_saved_game_loaded_on_a_server_gets_its_own_clan()
    {
        LoadSavedGame("late");
        SavedGame.Get("late").Load(Server.Game, GetId(Bob));
        Assert.NotEqual(GetClan(Ada).Id, GetClan(Bob).Id);
    }
}
