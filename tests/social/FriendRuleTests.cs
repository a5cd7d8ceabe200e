/*
 * Sends requests to the server as two signed-in players, Ada and Bob, and checks the error codes
 * and the updates that come back. Helpers wrap each kind of request and return its code, which is
 * "ok" on success, and GetRelations turns the last update into words that are easy to compare.
 * Turns on the server prepare what a request cannot, such as open arenas, clans and the deeds of
 * neighbours. Time passes through Server.Step, on which challenges, timers and the neighbours'
 * answers depend. Duel tests usually begin with Befriend, since strangers cannot challenge each
 * other.
 */
namespace Korvo.Tests.Social;

using Korvo.Const.Battle;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tests.Server;
using static Korvo.Remote.RemoteEventName;

/// <summary>The server's rules for friends and their duels, with two players and the neighbours.</summary>
public sealed class FriendRuleTests() : ServerFixture(BuiltContent.Game)
{
    /// <summary>
    /// Taken from the game's content, so that the tests follow when a limit is changed there.
    /// </summary>
    static readonly FriendTables Limits = BuiltContent.Game.Tables.Friends;

    int GetId(TestClient player) => player.Player.ID;

    /// <summary>
    /// Takes a bare id so that neighbours, who have no client here, and unknown players can be
    /// named as well.
    /// </summary>
    string SendFriendAction(TestClient who, RemoteEventName what, int whom) =>
        who.SendRequest(what, new FriendsClientRequestModel { FriendId = whom }).Error;

    string SendFriendAction(TestClient who, RemoteEventName what, TestClient whom) =>
        SendFriendAction(who, what, GetId(whom));

    /// <summary>What the player's lists say about others, in the last update that he received.</summary>
    static string[] GetRelations(TestClient player)
    {
        // Works for updates that carry the complete lists. One that reports only a changed friend
        // has no list of active friends, and reading it here would fail.
        var friends = Json.Read<FriendsData>(player.GetLastPush(RemoteEventName.friends));
        return
        [
            .. friends.ActiveFriends.Select(_ => "friend"),
            .. friends.SentRequests.Select(_ => "request sent"),
            .. friends.ReceivedRequests.Select(_ => "request received"),
            .. friends.BlockedFriends.Select(_ => "blocked"),
        ];
    }

    /// <summary>
    /// An empty list becomes "", and several entries are joined in the fixed order friend, sent,
    /// received, blocked.
    /// </summary>
    void AssertRelations(string adaSees, string bobSees)
    {
        Assert.Equal(adaSees, string.Join(", ", GetRelations(Ada)));
        Assert.Equal(bobSees, string.Join(", ", GetRelations(Bob)));
    }

    /// <summary>Ada asks Bob to be her friend.</summary>
    void SendFriendRequest()
    {
        // Checks both sides, because one request has to show up in two different lists.
        Assert.Equal("ok", SendFriendAction(Ada, friends_add, Bob));
        AssertRelations(adaSees: "request sent", bobSees: "request received");
    }

    /// <summary>
    /// Leaves the two as friends who can also duel. It can be called again after the friendship has
    /// ended.
    /// </summary>
    void Befriend()
    {
        Assert.Equal("ok", SendFriendAction(Ada, friends_add, Bob));
        Assert.Equal("ok", SendFriendAction(Bob, friends_accept, Ada));
        AllowDuels();
    }

    void AllowDuels()
    {
        foreach (var player in new[] { Ada, Bob })
            RunTurn(
                player,
                turn =>
                {
                    // Set directly on the accounts, so a new player need not play until he has an
                    // open arena and a hero to fight with.
                    turn.Account.Arena.RatingPvpAvailable = true;
                    turn.Account.Heroes[0].IsAvailable = true;
                }
            );
    }

    /// <summary>
    /// Cancelling has to clear Bob's list as well as Ada's, or her next request would meet a
    /// leftover of the first.
    /// </summary>
    [Fact]
    public void Both_players_see_a_friend_request_until_it_is_cancelled()
    {
        SendFriendRequest();
        Assert.Equal("ok", SendFriendAction(Ada, friends_cancel, Bob));
        AssertRelations(adaSees: "", bobSees: "");
        SendFriendRequest(); // She can ask again.
    }

    [Fact]
    public void A_rejected_friend_request_can_be_sent_again()
    {
        SendFriendRequest();
        Assert.Equal("ok", SendFriendAction(Bob, friends_reject, Ada));
        AssertRelations(adaSees: "", bobSees: "");

        // Asking back while a request waits counts as accepting it, so no separate acceptance is
        // needed here.
        SendFriendRequest();
        Assert.Equal("ok", SendFriendAction(Bob, friends_add, Ada)); // Now he wants to, too.
        AssertRelations(adaSees: "friend", bobSees: "friend");
    }

    [Fact]
    public void A_friend_request_cannot_be_sent_twice()
    {
        SendFriendRequest();
        Assert.Equal("error_friend_asked", SendFriendAction(Ada, friends_add, Bob));
        // The refused repetition must leave the first request as it was, neither doubled nor
        // removed.
        AssertRelations(adaSees: "request sent", bobSees: "request received");
    }

    [Fact]
    public void Players_who_ask_each_other_are_friends_until_one_of_them_ends_it()
    {
        SendFriendRequest();
        Assert.Equal("ok", SendFriendAction(Bob, friends_add, Ada));
        AssertRelations(adaSees: "friend", bobSees: "friend");
        Assert.Equal("error_friend_already", SendFriendAction(Ada, friends_add, Bob));
        AssertRelations(adaSees: "friend", bobSees: "friend");

        // Either of the two can end the friendship, no matter who asked first. It is gone for
        // both, so Ada's own attempt to end it comes too late.
        Assert.Equal("ok", SendFriendAction(Bob, friends_delete, Ada));
        AssertRelations(adaSees: "", bobSees: "");
        Assert.Equal("error_friend_gone", SendFriendAction(Ada, friends_delete, Bob));
        AssertRelations(adaSees: "", bobSees: "");
        SendFriendRequest(); // They can make friends again.
    }

    [Fact]
    public void A_blocked_player_can_send_no_friend_request()
    {
        SendFriendRequest();
        // Blocking also removes the request that was waiting. Ada's list is merely empty and does
        // not tell her about the block.
        Assert.Equal("ok", SendFriendAction(Bob, friends_block, Ada));
        AssertRelations(adaSees: "", bobSees: "blocked");

        Assert.Equal("error_friend_unwilling", SendFriendAction(Ada, friends_add, Bob));
        AssertRelations(adaSees: "", bobSees: "blocked");
    }

    [Fact]
    public void Asking_a_blocked_player_to_be_friends_ends_the_block()
    {
        // Ada is blocked without having asked before, so the one request that could count is the
        // one Bob refuses by his block.
        Assert.Equal("ok", SendFriendAction(Bob, friends_block, Ada));
        Assert.Equal("error_friend_unwilling", SendFriendAction(Ada, friends_add, Bob));

        // Her refused request does not count, so they are not friends at once.
        Assert.Equal("ok", SendFriendAction(Bob, friends_add, Ada));
        // Bob's request lifts his block and then stands as a new one, in the direction from him to
        // her.
        AssertRelations(adaSees: "request received", bobSees: "request sent");
    }

    [Fact]
    public void Impossible_friend_requests_are_refused()
    {
        // The two players and the neighbours must not have this id, or the refusal below would be
        // a different one.
        const int UnknownPlayer = 12345;
        Assert.Equal("error_friend_request_gone", SendFriendAction(Bob, friends_accept, Ada)); // She has not asked.
        Assert.Equal("error_friend_oneself", SendFriendAction(Ada, friends_add, Ada));
        Assert.Equal("error_player_not_found", SendFriendAction(Ada, friends_add, UnknownPlayer));
        // None of the three refusals may leave a trace in a list.
        AssertRelations(adaSees: "", bobSees: "");
    }

    [Fact]
    public void A_deleted_account_disappears_from_the_friend_lists_of_others()
    {
        SendFriendAction(Bob, friends_add, Ada);
        Assert.Equal(["request received"], GetRelations(Ada));

        // Only the event is published. Whoever keeps an entry about Bob has to react to it, and
        // Ada has to be sent the shorter list.
        RunTurn(Bob, turn => turn.Publish(new AccountDeleted()));
        Assert.Empty(GetRelations(Ada));
    }

    [Fact]
    public void Friends_and_friend_requests_are_limited()
    {
        // There must be enough neighbours for each limit: as many as requests can be sent, and two
        // more than friends are allowed.
        var neighbours = RunTurn(Ada, turn => turn.GetNeighbours());
        for (int i = 0; i < Limits.Requests; i++)
            Assert.Equal("ok", SendFriendAction(Ada, friends_add, neighbours[i]));
        // The limit is used up by the neighbours, so Bob is the first one too many.
        Assert.Equal("error_sent_requests_limit_reached", SendFriendAction(Ada, friends_add, Bob));
        Assert.Equal("ok", SendRequest(Ada, friends_cancel_all));
        Assert.Empty(GetRelations(Ada));

        // Two more players ask than can be friends.
        RunTurn(
            Ada,
            turn =>
            {
                // The neighbours have no clients, so their requests are executed on the server in
                // the name of each.
                foreach (int id in neighbours.Take(Limits.Friends + 2))
                    turn.ForPlayer(id)
                        .ExecuteRequest(friends_add, new FriendsClientRequestModel { FriendId = GetId(Ada) });
            }
        );
        // Accepts as many as there is room for and still reports "ok", although two requests have
        // to stay. If the limit were 3, five would ask, three would become friends and two would
        // wait.
        Assert.Equal("ok", SendRequest(Ada, friends_accept_all));
        Assert.Equal(Limits.Friends, GetRelations(Ada).Count(relation => relation == "friend"));
        Assert.Equal(2, GetRelations(Ada).Count(relation => relation == "request received"));
        // Now there is no room even for one, so the same request is an error.
        Assert.Equal("error_friend_limit_reached", SendRequest(Ada, friends_accept_all));
        // Counting from zero, the neighbour at this index is the first of the two who were left
        // over.
        Assert.Equal("error_friend_limit_reached", SendFriendAction(Ada, friends_accept, neighbours[Limits.Friends]));

        SendFriendAction(Bob, friends_add, Ada);
        // Bob's request is rejected together with those of the two neighbours, so his list is
        // empty again.
        Assert.Equal("ok", SendRequest(Ada, friends_reject_all));
        Assert.Empty(GetRelations(Bob));
        // A full list of friends does not keep Ada from asking. It is Bob's acceptance that fails,
        // and the code tells him that the other side is full.
        Assert.Equal("ok", SendFriendAction(Ada, friends_add, Bob));
        Assert.Equal("error_friend_has_too_many", SendFriendAction(Bob, friends_accept, Ada));
        Assert.Equal("error_friend_has_too_many", SendRequest(Bob, friends_accept_all));

        // The count sends a request for each id as it goes. Those up to the limit succeed and the
        // rest are refused, so the number of "ok" is the limit itself.
        Assert.Equal(
            Limits.Blocked,
            neighbours.Append(GetId(Bob)).Count(id => SendFriendAction(Ada, friends_block, id) == "ok")
        );
    }

    [Fact]
    public void Players_are_found_by_part_of_their_name_unless_they_blocked_the_searcher()
    {
        // The part is written in other cases than the name and runs across two words. No neighbour
        // may have a name that contains it.
        RunTurn(Bob, turn => turn.RenamePlayer("Bob the Baker"));
        Assert.Equal(["Bob the Baker"], FindNames("THE bak"));

        // The block hides Bob from Ada in particular, who is the one that searches in FindNames.
        SendFriendAction(Bob, friends_block, Ada);
        Assert.Empty(FindNames("THE bak"));
    }

    [Fact]
    public void Names_with_Turkish_letters_are_found_in_upper_and_lower_case()
    {
        // Turkish has a dotted and a dotless i. The usual lower case of "I" is "i" and not "ı", so
        // a plain comparison would miss "Işıl" when "ışıl" is typed.
        RunTurn(Bob, turn => turn.RenamePlayer("İpek Işıl"));
        Assert.All(["ipek", "ışıl", "IŞIL"], part => Assert.Equal(["İpek Işıl"], FindNames(part)));
    }

    [Fact]
    public void Special_characters_in_a_search_for_players_match_only_themselves()
    {
        // In an SQL pattern "%" stands for any text and would find everybody. A quote would end
        // the text in a query. Both have to be looked for as ordinary letters, which no name here
        // contains.
        Assert.Empty(FindNames("%"));
        Assert.Empty(FindNames("' OR '1"));
    }

    /// <summary>
    /// The name has 10,000 letters and must be refused as a bad request, not answered with an empty
    /// list.
    /// </summary>
    [Fact]
    public void A_search_for_a_very_long_name_is_refused() =>
        Assert.Equal(Refusal.BadRequest, SearchPlayers(new('a', 10_000)).Error);

    /// <summary>
    /// It is Ada who asks, so what is found depends on her relations to the others.
    /// </summary>
    FriendsSearchClientResponse SearchPlayers(string name) =>
        Ada.SendRequest<FriendsSearchClientResponse>(friends_search, FriendsSearchClientRequest.CreateByName(name));

    IEnumerable<string> FindNames(string part) => SearchPlayers(part).Players.Select(found => found.Name);

    [Fact]
    public void A_public_profile_contains_no_private_data()
    {
        RunTurn(
            Bob,
            turn =>
            {
                // Plants the same word as a key in one place and as an entry in another, to be
                // looked for in the answer.
                turn.Account.Info.customProperties["secret"] = "x";
                turn.Account.Info.SocialMedia.Add("secret");
            }
        );

        var shown = Ada.SendRequest<PublicPlayerCallbackModel>(
            player_public,
            new SimpleIntDto { data = GetId(Bob) }
        ).PublicPlayer;
        // Searches the whole answer as text, so the word is noticed under whatever field it might
        // turn up.
        Assert.DoesNotContain("secret", Json.Write(shown));

        // Of his items, it contains only those that his heroes wear.
        Assert.All(
            shown.Inventory,
            item => Assert.Contains(shown.Units, hero => hero.EquippedArtifacts.Contains(item.Id))
        );
    }

    [Fact]
    public void The_profile_of_an_unknown_player_is_refused() =>
        Assert.Equal("error_player_not_found", Ada.SendRequest(player_public, new SimpleIntDto { data = 999 }).Error);

    [Fact]
    public void Statistics_contain_the_id_and_name_of_their_player()
    {
        // The two are not friends here, so the statistics can be asked for without a friendship.
        var numbers = Ada.SendRequest<OtherPlayerStatisticsResultModel>(
            friends_statistics,
            new FriendPlayerRequestModel { FriendId = GetId(Bob) }
        );
        Assert.Equal(GetId(Bob), numbers.PlayerId);
        Assert.Equal(Bob.Player.AccountInfo.Name, numbers.Name);
    }

    [Fact]
    public void Every_neighbour_has_non_zero_statistics()
    {
        // The neighbours' numbers are made by the server and not earned in play, so each one has
        // to be looked at.
        foreach (int neighbour in RunTurn(Ada, turn => turn.GetNeighbours()))
        {
            var numbers = Ada.SendRequest<OtherPlayerStatisticsResultModel>(
                friends_statistics,
                new FriendPlayerRequestModel { FriendId = neighbour }
            );
            // The message names the neighbour and the deed, since the loop would otherwise not
            // tell which of them failed. A deed that is missing altogether fails the test, too.
            foreach (string deed in new[] { "crafted", "sold", "won", "missions" })
                Assert.True(numbers.Stats.Find(count => count.Id == deed).Value > 0, $"{numbers.Name}: {deed}");
        }
    }

    /// <summary>Whether the player sees his friend online. The update contains only the changed friend.</summary>
    bool SeesOnline(TestClient player)
    {
        var friends = Json.Read<FriendsData>(player.GetLastPush(RemoteEventName.friends));
        // Shows that the update is the short kind, without the full list. More than one changed
        // friend would fail in the next line.
        Assert.Null(friends.ActiveFriends);
        return friends.ChangedFriends.Single().Online;
    }

    [Fact]
    public void Friends_see_each_others_online_status()
    {
        Befriend();
        // The server notices the closed connection a little later, so the wait has to come before
        // Ada's last update is read.
        Bob.Dispose();
        Bob.WaitForClose();
        Assert.False(SeesOnline(Ada));
        // Bob stays signed in until the end of the test, so he does not go offline again before
        // the check.
        using var back = SignIn("bob");
        Assert.True(SeesOnline(Ada));
    }

    /// <summary>The client only checks whether a friend can be challenged when he is added to the list.</summary>
    [Fact]
    public void Opening_the_arena_removes_and_readds_the_player_in_friend_lists()
    {
        Befriend();
        // News of the friendship may still be on its way. It has to arrive before the count, or it
        // would be taken for a result of the opened arena.
        Ada.WaitForEvents();
        int oldEvents = Ada.ReceivedEvents.Count;
        RunTurn(Bob, turn => turn.Publish(new ArenaOpened()));
        Ada.WaitForEvents();

        // Looks only at what came after the event. The expected counts 0 and 1 mean one list
        // without Bob, then one with him, which makes the client add him anew.
        var friendCounts = Ada.ReceivedEvents[oldEvents..]
            .Where(message => message.name == "friends")
            .Select(message => Json.Read<FriendsData>(message.data).ActiveFriends.Count);
        Assert.Equal([0, 1], friendCounts);
    }

    // ---- duels ----

    string SendDuelRequest(TestClient who, RemoteEventName what, TestClient whom = null, string battle = null) =>
        who.SendRequest(
            what,
            new DuelClientRequestModel { FriendId = whom == null ? 0 : GetId(whom), BattleId = battle }
        ).Error;

    /// <summary>
    /// "ok" means that the challenge now waits for an answer, or that the duel starts if the friend
    /// had already challenged this player.
    /// </summary>
    string Challenge(TestClient player, TestClient friend) => SendDuelRequest(player, try_create_duel_battle, friend);

    /// <summary>
    /// The battle's id comes from the invitation, so GetInvitedBattleId has to be called for the
    /// challenged player first.
    /// </summary>
    string AcceptDuel(TestClient player, TestClient challenger, string battle) =>
        SendDuelRequest(player, join_battle_duel, challenger, battle);

    /// <summary>
    /// Names neither a friend nor a battle, so it concerns whatever challenges of the player are
    /// still open.
    /// </summary>
    string CancelOpenChallenges(TestClient player) => SendDuelRequest(player, try_cancel_battle_duel);

    /// <summary>
    /// Gives the latest invitation, so it has to be read after the challenge in question and before
    /// another one replaces it.
    /// </summary>
    string GetInvitedBattleId(TestClient player)
    {
        return Json.Read<DuelInviteNotification>(player.GetLastPush(duel_battle_invite_notification)).BattleId;
    }

    /// <summary>
    /// Ada and Bob start as strangers, so no preparation is needed to be refused.
    /// </summary>
    [Fact]
    public void A_player_who_is_no_friend_cannot_be_challenged() =>
        Assert.Equal("error_duel_strangers", Challenge(Ada, Bob));

    [Fact]
    public void A_friend_whose_arena_is_closed_cannot_be_challenged()
    {
        Befriend();
        // Befriend has opened both arenas, so Bob's is closed again here. Opening it once more
        // shows that the arena was the only obstacle.
        RunTurn(Bob, turn => turn.Account.Arena.RatingPvpAvailable = false);
        Assert.Equal("error_duel_arena_closed", Challenge(Ada, Bob));

        RunTurn(Bob, turn => turn.Account.Arena.RatingPvpAvailable = true);
        Assert.Equal("ok", Challenge(Ada, Bob));
    }

    [Fact]
    public void A_friend_can_be_challenged_only_once_at_a_time()
    {
        Befriend();
        // The first challenge is still unanswered when the second comes, and that is what the code
        // of the refusal says.
        Assert.Equal("ok", Challenge(Ada, Bob));
        Assert.Equal("error_duel_waits", Challenge(Ada, Bob));
    }

    [Fact]
    public void A_player_cannot_accept_his_own_challenge()
    {
        Befriend();
        Challenge(Ada, Bob);
        string battle = GetInvitedBattleId(Bob);
        // Ada answers with the right battle but as the wrong player. The refusal must not use up
        // the challenge, since Bob can still accept it afterwards.
        Assert.Equal("error_duel_over", AcceptDuel(Ada, Bob, battle));
        Assert.Equal("ok", AcceptDuel(Bob, Ada, battle));
    }

    [Fact]
    public void A_challenge_expires_if_it_is_not_answered()
    {
        Befriend();
        Challenge(Ada, Bob);
        string battle = GetInvitedBattleId(Bob);

        // One second more than the time allowed, so the timer has run out for certain when the
        // step ends.
        Server.Step(TimeSpan.FromSeconds(Limits.SecondsToAnswerDuel + 1));
        // Bob's client has to be told, or it would go on showing an invitation that can no longer
        // be accepted.
        Assert.Contains("cancel_battle_duel", Bob.TakeEventNames());
        Assert.Equal("error_duel_over", AcceptDuel(Bob, Ada, battle));
        Assert.Equal("ok", Challenge(Ada, Bob)); // She can try again.
    }

    [Fact]
    public void A_challenge_ends_with_the_friendship()
    {
        Befriend();
        Challenge(Ada, Bob);
        string battle = GetInvitedBattleId(Bob);

        // Bob ends the friendship while the invitation is open, and its id must be worthless from
        // then on.
        SendFriendAction(Bob, friends_delete, Ada);
        Assert.Equal("error_duel_over", AcceptDuel(Bob, Ada, battle));

        Befriend();
        Assert.Equal("ok", Challenge(Ada, Bob)); // The old challenge does not wait any more.
    }

    [Fact]
    public void A_challenge_ends_when_the_friend_goes_offline_and_he_gets_no_other()
    {
        Befriend();
        Challenge(Ada, Bob);
        // Clears what has come so far, so that the cancellation found below can only be a result
        // of Bob's going offline.
        Ada.SkipEvents();

        Bob.Dispose();
        Bob.WaitForClose();
        Assert.Contains("cancel_battle_duel", Ada.TakeEventNames());
        Assert.Equal("error_duel_away", Challenge(Ada, Bob));
    }

    [Fact]
    public void A_challenge_between_clan_members_stays_open_when_they_become_friends()
    {
        // The two are no friends yet, so the clan alone gives them the right to duel. Their arenas
        // still have to be opened.
        AllowDuels();
        RunTurn(
            Ada,
            turn =>
            {
                // The clan is put straight into the server's records and joined by both in the
                // same turn, without the requests that a player would send.
                var clan = new Clan { Id = "potters" };
                turn.GetRecords<Clan>().Add(clan);
                turn.JoinClan(clan);
                turn.ForPlayer(GetId(Bob)).JoinClan(clan);
            }
        );

        Assert.Equal("ok", SendFriendAction(Ada, friends_add, Bob));
        Assert.Equal("ok", Challenge(Ada, Bob));
        // The new friendship arrives between the challenge and its answer. It changes the relation
        // of the two, but must not be treated like one that has ended.
        Assert.Equal("ok", SendFriendAction(Bob, friends_accept, Ada));
        Assert.Equal("ok", AcceptDuel(Bob, Ada, GetInvitedBattleId(Bob)));
    }

    [Fact]
    public void An_accepted_duel_starts_for_both_and_is_not_cancelled_with_open_challenges()
    {
        Befriend();
        Challenge(Ada, Bob);
        Assert.Equal("ok", AcceptDuel(Bob, Ada, GetInvitedBattleId(Bob)));

        // Each client does this when the arena begins to load.
        Assert.Equal("ok", CancelOpenChallenges(Ada));
        // Both cancel after the duel was accepted. Since it is no longer an open challenge, the
        // checks below must still find the battle.
        Assert.Equal("ok", CancelOpenChallenges(Bob));

        foreach (var player in new[] { Ada, Bob })
        {
            // The acceptance came from Bob alone, but both clients need the invitation to the
            // battle in order to enter it.
            Assert.Equal(
                BattleType.DUEL,
                Json.Read<ServerInviteCallbackModel>(player.GetLastPush(battle_invite)).BattleType
            );
            Assert.NotNull(Server.Game.Battles.FindCurrentBattle(GetId(player)));
        }
        // While they fight, another challenge is refused because of the running battle, not
        // because one is waiting.
        Assert.Equal("error_duel_busy", Challenge(Ada, Bob));

        // The timer that would have ended the challenge is gone, too.
        Assert.Equal(0L, Server.Store.QueryScalar("SELECT count(*) FROM timers WHERE name = 'duel_lapses'"));
    }

    [Fact]
    public void Challenging_the_challenger_starts_the_duel_at_once()
    {
        Befriend();
        Challenge(Ada, Bob);
        string battle = GetInvitedBattleId(Bob);
        // Bob does not accept but challenges back, which has to count as an acceptance and not
        // open a second battle.
        Assert.Equal("ok", Challenge(Bob, Ada));
        var confirmed = Json.Read<DuelBattleCallbackModel>(Bob.GetLastPush(create_battle_duel));
        Assert.Equal("ok", confirmed.Error);
        // The id is still that of Ada's invitation, which proves that her challenge was taken up.
        Assert.Equal(battle, confirmed.BattleId);
        Assert.Equal(GetId(Ada), confirmed.FriendId);
        Assert.NotNull(Server.Game.Battles.FindCurrentBattle(GetId(Ada)));
        // Having a battle each would not be enough, as they could be two different ones.
        Assert.Equal(
            Server.Game.Battles.FindCurrentBattle(GetId(Ada)),
            Server.Game.Battles.FindCurrentBattle(GetId(Bob))
        );
    }

    [Fact]
    public void A_neighbour_accepts_friend_requests_and_duels_and_asks_for_revenge()
    {
        Befriend();
        // He has to be online to be challenged. If none of the neighbours is, First fails here.
        int neighbour = RunTurn(Ada, turn => turn.GetNeighbours().First(id => turn.ForPlayer(id).IsOnline()));
        SendFriendAction(Ada, friends_add, neighbour);
        // Neighbours answer with a delay, so time has to pass before the friendship can be seen.
        Server.Step(TimeSpan.FromSeconds(8));
        Assert.Equal(["friend", "friend"], GetRelations(Ada)); // Bob and the neighbour.

        Assert.Equal(
            "ok",
            Ada.SendRequest(try_create_duel_battle, new DuelClientRequestModel { FriendId = neighbour }).Error
        );
        // Again the neighbour needs a while, this time to accept the duel. Without the step there
        // would be no battle to look at.
        Server.Step(TimeSpan.FromSeconds(8));
        var battle = Server.Game.Battles.FindCurrentBattle(GetId(Ada));
        Assert.Equal(BattleType.DUEL, battle.Plan.Type);

        // The neighbour gives up. Ada's statistics do not count this victory, because friends could cheat.
        battle.Execute(neighbour, (fight, side) => fight.GiveUp(side));
        // The battle is not gone at the moment of giving up. It needs this time to be closed.
        Server.Step(TimeSpan.FromSeconds(4));
        Assert.Null(Server.Game.Battles.FindCurrentBattle(GetId(Ada)));
        Assert.Equal(0, RunTurn(Ada, turn => turn.Account.GetStatistic("won")));

        // Within a minute, he challenges her.
        Server.Step(TimeSpan.FromMinutes(1));
        // No one else has challenged Ada in this test, so the invitation must be the neighbour's,
        // and its friend is the one who sent it.
        Assert.Equal(
            neighbour,
            Json.Read<DuelInviteNotification>(Ada.GetLastPush(duel_battle_invite_notification)).FriendId
        );
    }
}
