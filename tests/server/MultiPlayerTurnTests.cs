namespace Korvo.Tests.Server;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using static Korvo.Remote.RemoteEventName;

/// <summary>Turns that affect more than one player: neighbours, shared records, bots, and the second socket.</summary>
public sealed class MultiPlayerTurnTests() : ServerFixture(BuiltContent.Game)
{
    public sealed class Guild : SharedRecord
    {
        [Indexed]
        public string Name;

        [Indexed]
        public int Power;
        public List<int> Members = [];
    }

    const int Tip = 5;

    /// <summary>
    /// Replaces the game's own handler. It gives coins to another player: first the gift, and then the payment, so that
    /// a refusal has something to undo.
    /// </summary>
    [Request(friends_add, ChangesOtherPlayers = true)]
    static void Give(Turn turn, SimpleStringDto request)
    {
        int[] numbers = [.. request.Data.Split(' ').Select(int.Parse)];
        turn.ForPlayer(numbers[0]).Grant(ItemType.COIN.Of("soft", numbers[1]));
        turn.Pay(ItemType.COIN.Of("soft", numbers[1]));
    }

    [Request(battle_enter, AllowsAnonymous = true)]
    static void Enter(Turn turn, ServerLoginRequestModel request) =>
        turn.AuthenticateBattleSocket(int.Parse(request.PlayerId), request.InviteKey);

    [EventHandler]
    static void Settle(Turn turn, RealmOpened opened) =>
        turn.GetOrCreateBot("Wren", wren => wren.Schedule(turn.Now.AddHours(1), TipAda));

    [TimerHandler("test_tip")]
    static void TipAda(Turn turn) =>
        turn.ExecuteRequest(
            friends_add,
            new SimpleStringDto { Data = $"{turn.GetRecords<PlayerName>().Find("ada").Player} {Tip}" }
        );

    string GiveCoins(TestClient giver, int receiver, long amount) =>
        SendRequest(giver, friends_add, $"{receiver} {amount}");

    long GetCoins(int player) => Server.Game.RunTurn(player, turn => turn.Account.CountItems("soft"));

    [Fact]
    public void A_transfer_between_players_is_saved_and_pushed_for_both_or_neither()
    {
        var ada = Ada.Player.ID;
        var bob = Bob.Player.ID;
        long start = GetCoins(ada);
        Assert.Equal(start, GetCoins(bob));

        Assert.Equal("error_no_money", GiveCoins(Ada, bob, start + 1));
        Assert.Empty(Bob.TakeEventNames());

        Assert.Equal("ok", GiveCoins(Ada, bob, 30));
        Assert.Contains("player", Bob.TakeEventNames());

        // Bob also receives coins while he is away.
        Bob.Dispose();
        Bob.WaitForClose();
        Assert.Equal("ok", GiveCoins(Ada, bob, 12));

        RestartServer();
        Assert.Equal(start - 30 - 12, GetCoins(ada));
        Assert.Equal(start + 30 + 12, GetCoins(bob));
    }

    [Fact]
    public void Changes_that_cannot_be_saved_are_not_pushed_to_anyone()
    {
        long start = GetCoins(Ada.Player.ID);
        Assert.Equal(start, GetCoins(Bob.Player.ID));

        Server.Store.QueryScalar("PRAGMA query_only = 1");
        Assert.Equal("error_server", GiveCoins(Ada, Bob.Player.ID, 30));
        Server.Store.QueryScalar("PRAGMA query_only = 0");

        Assert.Empty(Bob.TakeEventNames());
        Assert.Equal((start, start), (GetCoins(Ada.Player.ID), GetCoins(Bob.Player.ID)));
    }

    [Theory, InlineData(0), InlineData(-1), InlineData(999)]
    public void An_unknown_player_id_is_refused_and_creates_no_account(int id)
    {
        Assert.Equal("error_player_not_found", GiveCoins(Ada, id, 1));
        Assert.Null(Server.Store.QueryScalar("SELECT 1 FROM documents WHERE account = ?1", id));
    }

    [Theory, InlineData("is online"), InlineData("has left"), InlineData("had his turn refused")]
    public void A_turn_that_uses_an_earlier_turn_or_starts_another_one_fails(string stateOfBob)
    {
        var oldTurn = default(Turn);
        var account = default(Account);
        var info = default(AccountInfoDTO);
        GetTurnError(
            Bob,
            turn =>
            {
                oldTurn = turn;
                account = turn.Account;
                info = turn.Account.Info;
                info.Trophies++; // so that there is something to save, or to undo
                turn.Require(stateOfBob != "had his turn refused");
            }
        );
        if (stateOfBob == "has left")
        {
            Bob.Dispose();
            Bob.WaitForClose();
        }

        Assert.Equal("InvalidOperationException", GetTurnError(Ada, _ => account.Info.Name = "Lost"));
        Assert.Equal("InvalidOperationException", GetTurnError(Ada, _ => oldTurn.Push(reward, null)));
        Assert.Equal("InvalidOperationException", GetTurnError(Ada, _ => RunTurn(Bob, _ => { }))); // a turn in a turn
        Assert.Equal("InvalidOperationException", GetTurnError(Ada, _ => info.Name = "Lost"));

        // None of this has changed Bob's name.
        Assert.Equal("Guest", RunTurn(Bob, turn => turn.Account.Info.Name));
    }

    [Fact]
    public void A_deleted_player_leaves_no_data_behind()
    {
        int bob = Bob.Player.ID;
        RunTurn(Bob, turn => turn.Account.Info.Trophies = 77);

        Server.Game.DeletePlayer(bob);

        // The id remains, because others may still refer to it. Its account is empty.
        Assert.Equal(0, RunTurn(Ada, turn => turn.ForPlayer(bob).Account.Info.Trophies));
        Assert.Null(Server.Store.QueryScalar("SELECT 1 FROM documents WHERE account = ?1", bob));
    }

    [Fact]
    public void A_change_between_turns_is_logged_even_if_the_player_disconnects()
    {
        var complaints = new List<string>();
        Server.Game.Log += complaints.Add;

        var info = RunTurn(Bob, turn => turn.Account.Info);
        info.Name = "Lost"; // The turn has ended, so this change is not saved.
        Bob.Dispose();
        Bob.WaitForClose();
        Assert.Contains(complaints, line => line.Contains("was changed outside a turn"));

        // The server cannot find a change in a record that is no longer in memory.
        GC.KeepAlive(info);
    }

    [Fact]
    public void Shared_records_are_found_by_index_and_rolled_back_with_the_turn()
    {
        static string JoinIds(IEnumerable<Guild> guilds) => string.Concat(guilds.Select(guild => guild.Id));

        RunTurn(
            Ada,
            turn =>
            {
                var guilds = new[] { ("a", "Oak", 5), ("b", "Öl", 30), ("c", "Oar", 200), ("d", "Ash", 30) };
                foreach (var (id, name, power) in guilds)
                    turn.GetRecords<Guild>()
                        .Add(
                            new()
                            {
                                Id = id,
                                Name = name,
                                Power = power,
                            }
                        );
            }
        );
        Assert.Equal(
            "error_bad_request",
            GetTurnError(
                Bob,
                turn =>
                {
                    var guilds = turn.GetRecords<Guild>();
                    guilds.Find("a").Power = 999;
                    guilds.Remove(guilds.Find("c"));
                    guilds.Add(new() { Id = "e", Name = "Elm" });
                    Assert.Equal("adbe", JoinIds(guilds.GetTop(nameof(Guild.Power), 9)));
                    turn.Require(false);
                }
            )
        );
        RunTurn(Bob, turn => turn.GetRecords<Guild>().Find("d").Members.Add(7));
        Server.Store.QueryScalar("INSERT INTO records VALUES ('Guild', 'x', '{damaged')");
        RestartServer();
        RunTurn(
            Ada,
            turn =>
            {
                var guilds = turn.GetRecords<Guild>();
                Assert.Equal("cdba", JoinIds(guilds.GetTop(nameof(Guild.Power), 4)));
                Assert.Equal("db", JoinIds(guilds.GetTop(nameof(Guild.Power), 2, skipped: 1)));
                Assert.Equal("bd", JoinIds(guilds.Where(nameof(Guild.Power), 30)));
                Assert.Equal(2, guilds.GetRank(nameof(Guild.Power), 30));
                Assert.Equal(7, guilds.Find("d").Members.Single());
                Assert.Null(guilds.Find("e"));
                Assert.Throws<ArgumentException>(() => guilds.Where(nameof(Guild.Members), 7));
            }
        );
    }

    [Fact]
    public void A_name_is_reserved_until_its_player_changes_it()
    {
        Assert.Equal("ok", GetTurnError(Ada, turn => turn.RenamePlayer("Ödön")));
        Assert.Equal("error_name_taken", GetTurnError(Bob, turn => turn.RenamePlayer("öDÖN")));
        Assert.Equal("ok", GetTurnError(Ada, turn => turn.RenamePlayer("Ada")));
        Assert.Equal("ok", GetTurnError(Bob, turn => turn.RenamePlayer("Ödön")));

        // A bot cannot take a player's name either, so it gets a number.
        Assert.Equal("Ada 2", RunTurn(Bob, turn => turn.GetOrCreateBot("Ada").Account.Info.Name));
    }

    [Theory]
    [InlineData("JK", "en_EN", "name_validation_result.to_short")]
    [InlineData("솔", "en_EN", "name_validation_result.to_short")]
    [InlineData("솔", "ko_KR", "ok")]
    [InlineData("", "ko_KR", "name_validation_result.to_short")]
    [InlineData("\u3000", "ko_KR", "error_name_not_allowed")]
    [InlineData("Jo ", "en_EN", "ok")]
    [InlineData("O'Hara", "en_EN", "name_validation_result.unacceptable_symbols")]
    public void Player_names_are_validated_by_the_rules_of_their_language(string name, string language, string answer)
    {
        RunTurn(Ada, turn => turn.Account.Talk.Language = language);
        Assert.Equal(answer, SendRequest(Ada, profile_change_name, name));
    }

    [Theory]
    [InlineData("B\u200Bob")]
    [InlineData("Bo\u200Db")]
    [InlineData("\u202EboB")]
    [InlineData("Bob\u0301\u0301\u0301\u0301\u0301")]
    [InlineData("B\to b")]
    [InlineData("\u3164\u3164\u3164")]
    public void Invisible_characters_cannot_disguise_a_name(string name)
    {
        Assert.Equal("error_name_not_allowed", SendRequest(Ada, profile_change_name, name));
    }

    [Fact]
    public void Invisible_differences_do_not_turn_a_taken_or_forbidden_name_into_a_new_one()
    {
        Assert.Equal("ok", SendRequest(Ada, profile_change_name, "Zoë "));
        foreach (string same in new[] { "zoë", "Zoe\u0308", "Zoë\uFE0F" })
            Assert.Equal("error_name_taken", SendRequest(Bob, profile_change_name, same));
        Assert.Equal("name_validation_result.forbidden_name", SendRequest(Bob, profile_change_name, "Admin\uFE0F"));
    }

    [Theory]
    [InlineData("\u0410lice Cooper")] // a Cyrillic A
    [InlineData("Alice C\u03BFoper")] // a Greek o
    [InlineData("ALICE \u0421OOPER")] // a Cyrillic C
    [InlineData("AIice Cooper")] // a capital I instead of the small L
    [InlineData("ALlCE COOPER")] // a small L instead of the capital I
    public void A_name_that_looks_like_a_taken_one_is_refused(string name)
    {
        RunTurn(Ada, turn => turn.RenamePlayer("Alice Cooper"));
        Assert.Equal("error_name_taken", SendRequest(Bob, profile_change_name, name));
    }

    [Theory]
    [InlineData("\u041Aorvo")] // a Cyrillic K
    [InlineData("\u0410dmin")] // a Cyrillic A
    [InlineData("\uFF4B\uFF4F\uFF52\uFF56\uFF4F")] // "korvo" in wide letters
    [InlineData("K0RVO")]
    [InlineData("Admln")]
    public void A_name_similar_to_one_of_the_games_own_names_is_refused(string name) =>
        Assert.Equal("name_validation_result.forbidden_name", SendRequest(Bob, profile_change_name, name));

    [Theory]
    [InlineData("Alice Cooper", "Алиса Купер")]
    [InlineData("Alice Cooper", "Alice Hooper")]
    [InlineData("Alice Cooper", "Ελένη")]
    // Only a capital I looks like a small L. A small i and a capital L do not.
    [InlineData("Lia", "Ila")]
    [InlineData("Ella", "Elia")]
    [InlineData("Neil", "Nell")]
    public void Players_can_have_similar_names_that_do_not_look_the_same(string taken, string name)
    {
        Assert.Equal("ok", SendRequest(Ada, profile_change_name, taken));
        Assert.Equal("ok", SendRequest(Bob, profile_change_name, name));
    }

    [Fact]
    public void A_bot_gives_coins_by_the_same_rules_as_a_player()
    {
        // An hour after the first start of the server, the bot Wren gives a tip to the player with this name.
        RunTurn(Ada, turn => turn.RenamePlayer("Ada"));
        long start = GetCoins(Ada.Player.ID);
        RestartServer(TimeSpan.FromHours(1));

        int wren = RunTurn(Ada, turn => turn.GetOrCreateBot("Wren").Account.Id);
        Assert.Equal(start + Tip, GetCoins(Ada.Player.ID));
        Assert.Equal(start - Tip, GetCoins(wren));

        // After the tip, Wren can no longer give away all the coins with which he began. In this class, the request
        // "friends_add" gives coins.
        var giveAll = new SimpleStringDto { Data = $"{Ada.Player.ID} {start}" };
        Assert.Equal(
            "error_no_money",
            GetTurnError(Ada, turn => turn.ForPlayer(wren).ExecuteRequest(friends_add, giveAll))
        );
    }

    [Fact]
    public void A_guest_cannot_take_over_the_account_of_a_bot()
    {
        int wren = RunTurn(Ada, turn => turn.GetOrCreateBot("Wren").Account.Id);
        Assert.True(RunTurn(Ada, turn => turn.ForPlayer(wren).Account.IsBot));
        Assert.False(RunTurn(Ada, turn => turn.Account.IsBot));

        int guest = SignIn("Wren").Player.ID;
        Assert.NotEqual(wren, guest);
    }

    [Fact]
    public void The_battle_socket_needs_a_valid_key_and_receives_the_battle_events()
    {
        string key = RunTurn(Ada, turn => turn.IssueBattleKey());
        Assert.Equal("error_battle_key", Enter(new(Server), Bob, key));
        Assert.Equal("error_battle_key", Enter(new(Server), Bob, null));
        var second = new TestClient(Server);
        Assert.Equal("ok", Enter(second, Ada, key));
        Assert.Equal("error_battle_key", Enter(new(Server), Ada, key));

        RunTurn(
            Ada,
            turn =>
            {
                turn.Push(battle_finish, new RemoteModel());
                turn.Push(battle_result, new RemoteModel());
            }
        );
        Assert.Equal(["battle_result"], Ada.TakeEventNames());
        Assert.Equal(["callback", "battle_finish"], second.TakeEventNames());

        string late = RunTurn(Ada, turn => turn.IssueBattleKey());
        Server.Step(TimeSpan.FromMinutes(6));
        Assert.Equal("error_battle_key", Enter(new(Server), Ada, late));
        SignIn("ada");
        second.WaitForClose();

        static string Enter(TestClient socket, TestClient player, string key)
        {
            socket.Connect();
            return socket
                .SendRequest(
                    battle_enter,
                    new ServerLoginRequestModel { PlayerId = $"{player.Player.ID}", InviteKey = key }
                )
                .Error;
        }
    }
}
