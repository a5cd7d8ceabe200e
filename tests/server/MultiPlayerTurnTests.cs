/*
 * Checks that a turn touching several players, shared records or bots takes effect for all of them
 * or for none. The class brings its own handlers: friends_add moves coins, battle_enter opens the
 * second socket, and a timer lets a bot tip a player. The tests send requests as Ada or Bob, or
 * run a turn directly, and then compare what was pushed with what is stored. Restarting the server
 * between the two shows that a value comes from the database and not from memory.
 */
namespace Korvo.Tests.Server;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using static Korvo.Remote.RemoteEventName;

/// <summary>Turns that affect more than one player: neighbours, shared records, bots, and the second socket.</summary>
public sealed class MultiPlayerTurnTests() : ServerFixture(BuiltContent.Game)
{
    /// <summary>
    /// A record type for the index test. Queries may name the fields marked as indexed; naming
    /// Members throws an ArgumentException.
    /// </summary>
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
        // The text holds the receiver's id and the amount: "12 30" gives 30 coins to player 12.
        // Both must fit into an int, even though the GiveCoins helpers accept a long.
        int[] numbers = [.. request.Data.Split(' ').Select(int.Parse)];
        turn.ForPlayer(numbers[0]).Grant(ItemType.COIN.Of("soft", numbers[1]));
        turn.Pay(ItemType.COIN.Of("soft", numbers[1]));
    }

    /// <summary>
    /// The second socket has not signed in, so the handler must allow anonymous callers. The
    /// player's id and the key in the request identify the player instead.
    /// </summary>
    [Request(battle_enter, AllowsAnonymous = true)]
    static void Enter(Turn turn, ServerLoginRequestModel request) =>
        turn.AuthenticateBattleSocket(int.Parse(request.PlayerId), request.InviteKey);

    /// <summary>
    /// Gives the bot a timer that is due one hour later and then runs TipAda in the bot's name.
    /// </summary>
    [EventHandler]
    static void Settle(Turn turn, RealmOpened opened) =>
        turn.GetOrCreateBot("Wren", wren => wren.Schedule(turn.Now.AddHours(1), TipAda));

    /// <summary>
    /// The turn belongs to the bot, so the bot pays. The record of a name is found by its
    /// lower-case form, and a player with this name must exist when the timer runs.
    /// </summary>
    [TimerHandler("test_tip")]
    static void TipAda(Turn turn) => GiveCoins(turn, turn.GetRecords<PlayerName>().Find("ada").Player, Tip);

    /// <summary>
    /// Runs the handler inside the giver's current turn. The overload below sends a request as a
    /// client instead and returns the error from the reply.
    /// </summary>
    static void GiveCoins(Turn giver, int receiver, long amount) =>
        giver.ExecuteRequest(friends_add, new SimpleStringDto { Data = $"{receiver} {amount}" });

    string GiveCoins(TestClient giver, int receiver, long amount) =>
        SendRequest(giver, friends_add, $"{receiver} {amount}");

    /// <summary>
    /// Starts a turn of its own, so it cannot be called from within another turn. It also works for
    /// bots and for players who are away.
    /// </summary>
    long GetCoins(int player) => Server.Game.RunTurn(player, turn => turn.Account.CountItems("soft"));

    /// <summary>
    /// Takes the amount from the last state pushed to the client, without asking the server. This
    /// shows what the player sees, while GetCoins shows what the server has.
    /// </summary>
    static long GetPushedCoins(TestClient client)
    {
        var state = SimpleBytesModel.Unpack<PlayerDTO>(client.GetLastPush(player));
        return state.Inventory.Find(item => item.TemplateId == "soft").Count;
    }

    [Fact]
    public void A_refused_transfer_of_coins_changes_neither_player()
    {
        long coinsOfAda = GetCoins(Ada.Player.ID);
        long coinsOfBob = GetCoins(Bob.Player.ID);

        // One coin more than Ada owns. Bob has already received the gift when the payment is
        // refused, so the gift must be undone.
        Assert.Equal("error_no_money", GiveCoins(Ada, Bob.Player.ID, coinsOfAda + 1));

        // Bob must not even hear of the gift that was taken back.
        Assert.Empty(Bob.TakeEventNames());
        RestartServer();
        Assert.Equal(coinsOfAda, GetCoins(Ada.Player.ID));
        Assert.Equal(coinsOfBob, GetCoins(Bob.Player.ID));
    }

    [Fact]
    public void A_transfer_of_coins_is_pushed_and_saved_for_both_players()
    {
        long coinsOfAda = GetCoins(Ada.Player.ID);
        long coinsOfBob = GetCoins(Bob.Player.ID);

        Assert.Equal("ok", GiveCoins(Ada, Bob.Player.ID, 30));

        Assert.Equal(coinsOfAda - 30, GetPushedCoins(Ada));
        Assert.Equal(coinsOfBob + 30, GetPushedCoins(Bob));
        // The pushes were compared before the restart. The same amounts afterwards prove that both
        // accounts were saved as well.
        RestartServer();
        Assert.Equal(coinsOfAda - 30, GetCoins(Ada.Player.ID));
        Assert.Equal(coinsOfBob + 30, GetCoins(Bob.Player.ID));
    }

    [Fact]
    public void A_player_also_receives_coins_while_he_is_away()
    {
        int bob = Bob.Player.ID;
        long coinsOfAda = GetCoins(Ada.Player.ID);
        long coinsOfBob = GetCoins(bob);
        Bob.Dispose();
        // Disposing only starts the disconnect. The wait makes sure that the server has dealt with
        // it before the coins are sent.
        Bob.WaitForClose();

        Assert.Equal("ok", GiveCoins(Ada, bob, 12));

        RestartServer();
        Assert.Equal(coinsOfAda - 12, GetCoins(Ada.Player.ID));
        Assert.Equal(coinsOfBob + 12, GetCoins(bob));
    }

    [Fact]
    public void Changes_that_cannot_be_saved_are_not_pushed_to_anyone()
    {
        long start = GetCoins(Ada.Player.ID);
        // Both players begin with the same amount, so one number is enough for the comparisons
        // below.
        Assert.Equal(start, GetCoins(Bob.Player.ID));

        // SQLite now refuses to write but can still read. The handler therefore runs to its end,
        // and the turn fails when it is saved.
        Server.Store.QueryScalar("PRAGMA query_only = 1");
        Assert.Equal("error_server", GiveCoins(Ada, Bob.Player.ID, 30));
        Server.Store.QueryScalar("PRAGMA query_only = 0");

        Assert.Equal(start, GetPushedCoins(Ada)); // After an error, the client gets the unchanged state again.
        Assert.Empty(Bob.TakeEventNames());
        Assert.Equal((start, start), (GetCoins(Ada.Player.ID), GetCoins(Bob.Player.ID)));
    }

    [Theory, InlineData(0), InlineData(-1), InlineData(999)]
    public void An_unknown_player_id_is_refused_and_creates_no_account(int id)
    {
        Assert.Equal("error_player_not_found", GiveCoins(Ada, id, 1));
        // Null means that no row was found, so the failed lookup has not stored an empty account.
        Assert.Null(Server.Store.QueryScalar("SELECT 1 FROM documents WHERE account = ?1", id));
    }

    [Theory, MemberData(nameof(EndsOfTurn))]
    public void An_earlier_turn_cannot_be_used_again(bool wasRefused, bool hasPlayerLeft)
    {
        // Both objects are carried out of Bob's turn. They are then used inside a valid turn of
        // Ada, so the errors below are due to the old objects and not to a missing turn.
        Turn oldTurn = null;
        Account oldAccount = null;
        RunLastTurnOfBob(
            turn =>
            {
                oldTurn = turn;
                oldAccount = turn.Account;
            },
            wasRefused,
            hasPlayerLeft
        );

        Assert.Equal("InvalidOperationException", GetTurnError(Ada, _ => oldTurn.Push(reward, null)));
        Assert.Equal("InvalidOperationException", GetTurnError(Ada, _ => oldAccount.Info.Name = "Lost"));
        Assert.Equal("Guest", RunTurn(Bob, turn => turn.Account.Info.Name)); // unchanged
    }

    /// <summary>Each turn must load the players' data again, instead of using what an earlier turn has kept.</summary>
    [Theory, MemberData(nameof(EndsOfTurn))]
    public void A_turn_that_changes_data_from_an_earlier_turn_fails(bool wasRefused, bool hasPlayerLeft)
    {
        // Here a plain data object outlives the turn, rather than the Turn or Account around it.
        AccountInfoDTO keptInfoOfBob = null;
        RunLastTurnOfBob(turn => keptInfoOfBob = turn.Account.Info, wasRefused, hasPlayerLeft);

        Assert.Equal("InvalidOperationException", GetTurnError(Ada, _ => keptInfoOfBob.Name = "Lost"));
        Assert.Equal("Guest", RunTurn(Bob, turn => turn.Account.Info.Name)); // unchanged
    }

    /// <summary>
    /// The values are wasRefused and hasPlayerLeft. The turn before is either saved, refused and
    /// rolled back, or saved and followed by a disconnect, since leftovers in memory could differ
    /// after each of these.
    /// </summary>
    public static TheoryData<bool, bool> EndsOfTurn =>
        new()
        {
            { false, false },
            { true, false },
            { false, true },
        };

    /// <summary>
    /// Runs the action first, so that it sees the turn while it is still valid. For a refusal,
    /// Require then fails with "error_bad_request", which also undoes the additional trophy. Bob
    /// leaves after the turn has ended.
    /// </summary>
    void RunLastTurnOfBob(Action<Turn> action, bool wasRefused, bool hasPlayerLeft)
    {
        string error = GetTurnError(
            Bob,
            turn =>
            {
                action(turn);
                turn.Account.Info.Trophies++; // so that there is something to save, or to undo
                turn.Require(!wasRefused);
            }
        );
        Assert.Equal(wasRefused ? "error_bad_request" : "ok", error);

        if (hasPlayerLeft)
        {
            Bob.Dispose();
            Bob.WaitForClose();
        }
    }

    [Theory, MemberData(nameof(EndsOfTurn))]
    public void A_turn_cannot_start_another_one(bool wasRefused, bool hasPlayerLeft)
    {
        RunLastTurnOfBob(_ => { }, wasRefused, hasPlayerLeft);
        // The inner RunTurn is called while Ada's turn is still running. GetTurnError returns the
        // name of the exception's type.
        Assert.Equal("InvalidOperationException", GetTurnError(Ada, _ => RunTurn(Bob, _ => { })));
    }

    [Fact]
    public void A_deleted_player_leaves_no_data_behind()
    {
        int bob = Bob.Player.ID;
        // Gives Bob a value other than zero, so that the zero below can only come from an emptied
        // account.
        RunTurn(Bob, turn => turn.Account.Info.Trophies = 77);

        Server.Game.DeletePlayer(bob);

        // The id remains, because others may still refer to it. Its account is empty.
        Assert.Equal(0, RunTurn(Ada, turn => turn.ForPlayer(bob).Account.Info.Trophies));
        // Runs after the turn that looked at the deleted player, and so also shows that looking at
        // him stores nothing new.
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
        // The complaint must be in the list before the next line searches it, so the test waits
        // until the disconnect is complete.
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
                // Two guilds share the power 30, which makes the order of equal values visible.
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
                    // Within the turn, queries already see its unsaved changes: "a" has risen to
                    // 999, "c" is gone, and the new "e" comes last with a power of 0. Asking for
                    // nine returns the four that exist.
                    Assert.Equal("adbe", JoinIds(guilds.GetTop(nameof(Guild.Power), 9)));
                    // Refuses the turn, so the changed, the removed and the added guild must all
                    // return to their former state.
                    turn.Require(false);
                }
            )
        );
        // Changes nothing but a list inside the record, and does not tell the server to save it.
        // The change must be noticed anyway.
        RunTurn(Bob, turn => turn.GetRecords<Guild>().Find("d").Members.Add(7));
        // Puts a record with broken JSON beside the others. After the restart, it must not prevent
        // the rest from being found.
        Server.Store.QueryScalar("INSERT INTO records VALUES ('Guild', 'x', '{damaged')");
        RestartServer();
        RunTurn(
            Ada,
            turn =>
            {
                var guilds = turn.GetRecords<Guild>();
                // The highest power comes first: 200, 30, 30, 5. Between equals, "d" precedes "b"
                // here, while the search for one value below returns them as "bd".
                Assert.Equal("cdba", JoinIds(guilds.GetTop(nameof(Guild.Power), 4)));
                // Skips "c" and returns the next two.
                Assert.Equal("db", JoinIds(guilds.GetTop(nameof(Guild.Power), 2, skipped: 1)));
                Assert.Equal("bd", JoinIds(guilds.Where(nameof(Guild.Power), 30)));
                // One guild has more than 30, so both guilds with 30 have rank 2.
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
        // Names that differ only in upper and lower case count as the same, also beyond ASCII.
        Assert.Equal("error_name_taken", GetTurnError(Bob, turn => turn.RenamePlayer("öDÖN")));
        Assert.Equal("ok", GetTurnError(Ada, turn => turn.RenamePlayer("Ada")));
        // Bob gets the name that he was refused before, because Ada's second change has released
        // it.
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
        // The rules follow the language stored with the account, not anything in the request, so
        // it must be set first.
        RunTurn(Ada, turn => turn.Account.Chat.Language = language);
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
        // The space at the end is accepted, yet "zoë" without it counts as the same name below.
        // The other two variants write the ë as two characters or append an invisible one.
        Assert.Equal("ok", SendRequest(Ada, profile_change_name, "Zoë "));
        foreach (string same in new[] { "zoë", "Zoe\u0308", "Zoë\uFE0F" })
            Assert.Equal("error_name_taken", SendRequest(Bob, profile_change_name, same));
        Assert.Equal("name_validation_result.forbidden_name", SendRequest(Bob, profile_change_name, "Admin\uFE0F"));
    }

    /// <summary>
    /// Each name consists of other characters than "Alice Cooper" but can look the same on the
    /// screen, so comparing the text alone would let it pass.
    /// </summary>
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

    /// <summary>
    /// This check is stricter than the one between players: "Admln" is refused for an l in place of
    /// the i, while the next test lets "Ella" and "Elia" exist side by side.
    /// </summary>
    [Theory]
    [InlineData("\u041Aorvo")] // a Cyrillic K
    [InlineData("\u0410dmin")] // a Cyrillic A
    [InlineData("\uFF4B\uFF4F\uFF52\uFF56\uFF4F")] // "korvo" in wide letters
    [InlineData("K0RVO")]
    [InlineData("Admln")]
    public void A_name_similar_to_one_of_the_games_own_names_is_refused(string name) =>
        Assert.Equal("name_validation_result.forbidden_name", SendRequest(Bob, profile_change_name, name));

    /// <summary>
    /// The counterpart to the tests above: translations, names in another script and names with one
    /// different letter must stay available.
    /// </summary>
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
    public void A_bot_pays_for_the_tip_that_it_gives_to_a_player()
    {
        int wren = RunTurn(Ada, turn => turn.GetOrCreateBot("Wren").Account.Id);
        long coinsOfWren = GetCoins(wren);
        long coinsOfAda = GetCoins(Ada.Player.ID);
        Assert.Equal(coinsOfAda, coinsOfWren); // Bots begin with as many coins as players.

        // This class's own handlers let the bot Wren tip the player "Ada" once, an hour after the server's first start.
        RunTurn(Ada, turn => turn.RenamePlayer("Ada"));
        // Two hours are more than the one hour until the tip, so the timer is due. The exact
        // amounts below also show that it ran once.
        RestartServer(TimeSpan.FromHours(2));

        Assert.Equal(coinsOfWren - Tip, GetCoins(wren));
        Assert.Equal(coinsOfAda + Tip, GetCoins(Ada.Player.ID));
    }

    [Fact]
    public void A_bot_cannot_give_more_coins_than_it_has()
    {
        int wren = RunTurn(Ada, turn => turn.GetOrCreateBot("Wren").Account.Id);
        long tooMuch = GetCoins(wren) + 1;
        Assert.Equal(
            "error_no_money",
            GetTurnError(Ada, turn => GiveCoins(turn.ForPlayer(wren), Ada.Player.ID, tooMuch))
        );
    }

    [Fact]
    public void A_guest_cannot_take_over_the_account_of_a_bot()
    {
        int wren = RunTurn(Ada, turn => turn.GetOrCreateBot("Wren").Account.Id);
        Assert.True(RunTurn(Ada, turn => turn.ForPlayer(wren).Account.IsBot));
        Assert.False(RunTurn(Ada, turn => turn.Account.IsBot));

        // Signs in as a guest with the bot's name. The different id shows that the name alone does
        // not lead to the bot's account.
        int guest = SignIn("Wren").Player.ID;
        Assert.NotEqual(wren, guest);
    }

    [Fact]
    public void The_battle_socket_needs_a_valid_key_and_receives_the_battle_events()
    {
        string key = RunTurn(Ada, turn => turn.IssueBattleKey());
        // The key was issued to Ada, so it is worthless with Bob's id. This failed attempt does
        // not use it up, since Ada enters with it below.
        Assert.Equal("error_battle_key", Enter(new(Server), Bob, key));
        Assert.Equal("error_battle_key", Enter(new(Server), Bob, null));
        var second = new TestClient(Server);
        Assert.Equal("ok", Enter(second, Ada, key));
        // A key works once. The second attempt fails although the player and the key are the right
        // ones.
        Assert.Equal("error_battle_key", Enter(new(Server), Ada, key));

        RunTurn(
            Ada,
            turn =>
            {
                turn.Push(battle_finish, new RemoteModel());
                turn.Push(battle_result, new RemoteModel());
            }
        );
        // Ada has two connections now, and each push goes to one of them: the result to her main
        // client, the finish to the battle socket. The "callback" there is the reply to
        // battle_enter.
        Assert.Equal(["battle_result"], Ada.TakeEventNames());
        Assert.Equal(["callback", "battle_finish"], second.TakeEventNames());

        string late = RunTurn(Ada, turn => turn.IssueBattleKey());
        // The key has not been used, so its age is the reason for the refusal after six minutes.
        Server.Step(TimeSpan.FromMinutes(6));
        Assert.Equal("error_battle_key", Enter(new(Server), Ada, late));
        // Signing in again also has to end the battle socket that belonged to the earlier session.
        SignIn("ada");
        second.WaitForClose();

        // Connects without signing in, as battle_enter is meant to be the first request on this
        // socket, and returns the error from its reply.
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
