/*
 * Tests the testers' console: how it parses lines, runs aliases, binds and timers, stores
 * commands, reacts to keys, and stays without effect on a production realm. Most tests go through
 * Test, which opens the menu and replaces SendFunc, so commands for the server end up in a list
 * that the test compares. GetOutput reads what the console prints, by way of the clipboard. Time
 * passes only when the game is stepped, so delays are checked in game time. The last two tests use
 * a real production server instead, one of them with a client that is told it is on a test realm.
 */
namespace Korvo.Tests.DevTools;

using System.Text;
using Korvo.App;
using Korvo.Battle.UI;
using Korvo.Const;
using Korvo.Const.Battle;
using Korvo.Core;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;

/// <summary>The testers' console in a running town.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ConsoleTests
{
    /// <summary>
    /// Looks the console up on each call. A restarted client has a new one, so a reference from
    /// before RestartClient must not be used afterwards.
    /// </summary>
    static QAConsole GetConsole(ClientServerPair pair) => pair.GetService<SpecialReactiveProperty<QAConsole>>().Value;

    static QAConsole GetConsole(Driver game) => GetConsole(game.Pair);

    static string SavedCommands => Path.Combine(Folders.Data, "Console", "SavedCommands.txt");

    /// <summary>
    /// Runs a test in a town with the testers' menu. Commands for the server are only added to a list.
    /// </summary>
    static void Test(Action<Driver, QAConsole, List<string>> act) =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            var console = GetConsole(game);
            var sent = new List<string>();
            if (!console.IsNeedShowCheatPanel)
                game.ToggleTesterMenu();
            // Replaces the panel that a new console starts with, so listings contain only what a
            // test adds. SendFunc is set before act, so that no line of the test reaches the
            // server.
            console.LoadCheatData("");
            console.SendFunc = sent.Add;
            act(game, console, sent);
        });

    /// <summary>Returns what the console prints for these lines.</summary>
    static string[] GetOutput(QAConsole console, params string[] lines)
    {
        // Clearing first limits the result to these lines, and noPrint keeps them from being
        // echoed, except while debug is 1. Device.Clipboard is overwritten. Settings and aliases
        // stay in the console for the next call.
        console.ClearLog();
        foreach (string line in lines)
            console.Submit(line, noPrint: true);
        console.CopyLog();
        return Device.Clipboard.Split(Environment.NewLine, StringSplitOptions.RemoveEmptyEntries);
    }

    [Fact]
    public void Console_lines_run_as_console_commands_or_are_sent_to_the_server() =>
        Test(
            (_, console, sent) =>
            {
                // The cases share one console and depend on their order: "outer" runs "two" from
                // the case before it, which sends "!adm win" and "hello". A remark is cut off, but
                // the space before it stays; a leading tab is removed. A word that is neither
                // command nor alias is sent as it is. Names are case-sensitive, so "Debug 1" goes
                // to the server, unlike the setting "debug 1".
                var cases = new (string[] Lines, string[] Expected)[]
                {
                    (["!adm speedup // at once"], ["!adm speedup "]),
                    (["// only a remark", "", "   "], []),
                    (["\t!adm \"open quotation"], ["!adm \"open quotation"]),
                    (["alias none", "none"], ["none"]),
                    (["alias two \"!adm win\" hello", "two"], ["!adm win", "hello"]),
                    (["alias outer two", "outer", "alias two"], ["!adm win", "hello"]),
                    (
                        [
                            "bind",
                            "bind F1",
                            "bind F1 a b",
                            "alias",
                            "set_menu",
                            "set_menu nobody",
                            "exec_bind F1",
                            "repeat x y z",
                            "max_strings x",
                        ],
                        []
                    ),
                    (["bind F1 \"!adm win\"", "exec_bind F1"], ["!adm win"]),
                    (["Debug 1"], ["Debug 1"]),
                };
                foreach (var (lines, expected) in cases)
                {
                    // SendFunc adds to this very list, so it must be emptied and not replaced.
                    sent.Clear();
                    foreach (string line in lines)
                        console.Submit(line, noPrint: true);
                    Assert.Equal(expected, sent);
                }
            }
        );

    [Fact]
    public void The_console_reports_errors_and_lists_its_settings() =>
        Test(
            (_, console, _) =>
            {
                Assert.Equal(
                    [
                        "set bind error",
                        "set alias error",
                        "set menu error",
                        "set menu error alias not found",
                        "bind not found",
                    ],
                    GetOutput(console, "bind F1", "alias", "set_menu", "set_menu nobody", "exec_bind F9")
                );
                // Without a value, binds_on switches the setting and prints it, here to 0 and back
                // to 1. With a value it sets it silently, so four lines give three answers.
                Assert.Equal(
                    ["binds_on 0", "binds_on 1", "debug 0"],
                    GetOutput(console, "binds_on", "binds_on", "binds_on 1", "debug")
                );
                Assert.Equal(
                    ["[F1] \"!adm win\"", "{two}\"a\"\"b c\""],
                    GetOutput(
                        console,
                        "bind F1 \"!adm win\"",
                        "alias two a \"b c\"",
                        "alias none",
                        "all_binds",
                        "all_aliases"
                    )
                );
                // Only the last two lines are compared, so an answer to "debug 1" itself would not
                // matter. With debug on, the unknown line is shown before its error, which names
                // just the first word.
                Assert.Equal(
                    ["what is it", "\"what\" unknown command"],
                    GetOutput(console, "debug 1", "what is it")[^2..]
                );
                Assert.Equal(
                    10,
                    GetOutput(console, ["debug 0", "max_strings 3", .. Enumerable.Repeat("debug", 20)]).Length
                );
                Assert.Equal(["a", "b c"], console.GetMenuList("set_menu two"));
            }
        );

    [Fact]
    public void The_watch_cache_command_logs_what_the_player_selects() =>
        Test(
            (game, console, _) =>
            {
                // The command is a switch: this call turns the watch on, and the same call below
                // turns it off. GetOutput also clears the log, so a later CopyLog holds only newer
                // entries.
                Assert.Empty(GetOutput(console, "watch_cache"));
                game.Tap("Forge");
                console.CopyLog();
                Assert.Contains("SelectedHouse: {\"$type\":\"CityHouse\"", Device.Clipboard);
                Assert.StartsWith(
                    "Korvo.UI.CacheDataController:AddCacheData() (",
                    game.GetService<CacheDataController>().Debug["SelectedHouse"].StackTrace
                );
                Assert.Empty(GetOutput(console, "watch_cache"));
                game.GoBack();
                console.CopyLog();
                Assert.Empty(Device.Clipboard);
            }
        );

    /// <summary>Lets game time pass.</summary>
    static void WaitSeconds(Driver game, double seconds) => game.Pair.Step((int)(seconds * 50));

    [Fact]
    public void The_wait_command_delays_the_following_commands() =>
        Test(
            (game, console, sent) =>
            {
                // In milliseconds. Without a number, "wait" stands for 500.
                console.Submit("alias steps \"!adm win\" \"wait 1500\" \"!adm speedup\" wait last wait");
                console.Submit("steps");
                Assert.Equal(["!adm win"], sent);
                // WaitSeconds makes 50 steps per second, so this is 70 steps. The first wait ends
                // at 1.5 seconds: nothing new is sent by 1.4, and the next command is there by
                // 1.6.
                WaitSeconds(game, 1.4);
                Assert.Equal(["!adm win"], sent);
                WaitSeconds(game, 0.2);
                Assert.Equal(["!adm win", "!adm speedup"], sent);

                // The second wait counts from 1.5 seconds and ends at 2, so "last" is missing at
                // 1.8 and present at 2.1.
                WaitSeconds(game, 0.2);
                Assert.Equal(["!adm win", "!adm speedup"], sent);
                WaitSeconds(game, 0.3);
                Assert.Equal(["!adm win", "!adm speedup", "last"], sent);
                WaitSeconds(game, 2);
                Assert.Equal(["!adm win", "!adm speedup", "last"], sent);
            }
        );

    [Fact]
    public void The_repeat_command_runs_a_command_several_times_with_pauses() =>
        Test(
            (game, console, sent) =>
            {
                console.Submit("repeat \"!adm win\" 3 1000"); // Three times, with a second between them.
                // The runs are due at about 0, 1 and 2 seconds. The checks at 0.1, 0.9, 1.1 and
                // 2.1 seconds find 1, 1, 2 and 3 commands, and the one at 7.1 finds no fourth.
                WaitSeconds(game, 0.1);
                Assert.Equal(["!adm win"], sent);
                WaitSeconds(game, 0.8);
                Assert.Single(sent);
                WaitSeconds(game, 0.2);
                Assert.Equal(2, sent.Count);
                WaitSeconds(game, 1);
                Assert.Equal(3, sent.Count);
                WaitSeconds(game, 5);
                Assert.Equal(3, sent.Count);
            }
        );

    [Fact]
    public void Repeated_commands_wait_while_the_menu_is_hidden_and_can_be_stopped() =>
        Test(
            (game, console, sent) =>
            {
                console.Submit("repeat again 5 1000");
                WaitSeconds(game, 0.1);
                game.ToggleTesterMenu();
                WaitSeconds(game, 5);
                Assert.Single(sent);

                // When the menu is shown again, the other four are overdue, so they run at once.
                game.ToggleTesterMenu();
                WaitSeconds(game, 0.1);
                Assert.Equal(5, sent.Count);

                console.Submit("repeat again 5 1000");
                // No step has passed since the repeat was submitted, so not even its first run is
                // sent, and the count stays 5.
                console.Submit("stop_timers");
                WaitSeconds(game, 9);
                Assert.Equal(5, sent.Count);
            }
        );

    /// <summary>
    /// In each case "a" leads back to itself or repeats almost without end: directly, through a
    /// second alias, after waits, through a key's bind, or through repeat. An alias that names
    /// itself twice doubles the calls at each level, so a limit on depth alone would not stop it in
    /// time.
    /// </summary>
    [Theory]
    [InlineData("alias a a")]
    [InlineData("alias a a a")]
    [InlineData("alias a b b", "alias b a a")]
    [InlineData("alias a \"wait 1\" a \"wait 1\" a a")]
    [InlineData("bind F1 \"exec_bind F1\"", "alias a \"exec_bind F1\"")]
    [InlineData("alias a \"repeat x 2000000000 1\"")]
    [InlineData("alias a \"repeat a 3 1\"")]
    public void Endless_command_loops_are_stopped(params string[] lines) =>
        Test(
            (game, console, _) =>
            {
                foreach (string line in lines)
                    console.Submit(line);
                console.Submit("a", noPrint: true);
                // These steps are 40 seconds of game time, for the cases that continue only after
                // a wait or between repeats.
                game.Pair.Step(2000);
                console.CopyLog();
                Assert.Contains("!!!to many calls!!!", Device.Clipboard);
                // Split gives one part more than there are messages, so fewer than five parts
                // means at most three messages.
                Assert.True(Device.Clipboard.Split("!!!to many calls!!!").Length < 5, "The loop continued.");
            }
        );

    /// <summary>
    /// Does not use Test, which would replace the shared panel before it could be examined.
    /// </summary>
    [Fact]
    public void A_new_console_starts_with_the_panel_that_all_testers_share() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
            Assert.Contains("Battle", GetConsole(game).GetMenuList("set_menu MainMenu"))
        );

    [Fact]
    public void Binds_aliases_and_settings_survive_a_restart() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            Assert.False(GetConsole(game).IsNeedShowCheatPanel);
            game.ToggleTesterMenu();
            // The file is compared exactly, so this text must have the form in which the console
            // saves it: quotes only around commands with spaces, and a line break at the end.
            const string commands = "bind F2 \"!adm win\"\nalias two \"a b\" c\n";
            GetConsole(game).LoadCheatData(commands);
            Assert.Equal(commands, File.ReadAllText(SavedCommands));

            game.Pair.RestartClient().StartGame();
            game.WaitForIdle();
            var console = GetConsole(game);
            Assert.True(console.IsNeedShowCheatPanel);
            Assert.Equal(["a b", "c"], console.GetMenuList("set_menu two"));

            var sent = new List<string>();
            console.SendFunc = sent.Add;
            game.PressKey(Key.F2);
            Assert.Equal(["!adm win"], sent);
        });

    [Fact]
    public void An_alias_without_commands_is_not_saved() =>
        Test(
            (_, console, _) =>
            {
                console.LoadCheatData("alias full a\nalias empty\n");
                Assert.Equal("alias full a\n", File.ReadAllText(SavedCommands));
            }
        );

    [Fact]
    public void Damaged_lines_in_the_saved_commands_do_not_affect_the_others() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.ToggleTesterMenu();
            const string bind = "bind F2 \"alias pressed yes\"\n"; // The key creates another alias.
            const string damage = "\0\u0001 \"bind \n\n!adm nonsense\n";
            // The damage has control characters, a quotation that is never closed, an empty line
            // and a server command. One alias stands before it and one after it, the latter
            // without a final line break, so the lines on both sides are checked.
            File.WriteAllText(SavedCommands, $"{bind}alias first a\n{damage}alias last z");

            game.Pair.RestartClient().StartGame();
            game.WaitForIdle().PressKey(Key.F2);
            Assert.Equal(["yes"], GetConsole(game).GetMenuList("set_menu pressed"));
            Assert.Equal(["a"], GetConsole(game).GetMenuList("set_menu first"));
            Assert.Equal(["z"], GetConsole(game).GetMenuList("set_menu last"));
        });

    [Fact]
    public void While_the_console_is_open_the_keys_only_type_text() =>
        PlaySession.Middle.Run(game =>
        {
            var console = GetConsole(game);
            var sent = new List<string>();
            game.ToggleTesterMenu();
            console.SendFunc = sent.Add;
            // Proves that both keys are bound, which the next steps rely on: "wait" contains W and
            // T, and typing it must not run their commands.
            game.PressKey(Key.T).PressKey(Key.W);
            Assert.Equal(["!adm speedup", "!adm win"], sent);

            Backquote();
            Assert.Equal(ConsoleStatus.Console, console.Status);
            foreach (char letter in "wait")
                Type(Enum.Parse<Key>($"{letter}", ignoreCase: true), $"{letter}");
            game.PressKey(Key.Enter);
            Assert.Equal(["!adm speedup", "!adm win", "wait"], sent);
            game.TypeText("Win").CheckScreen("Tester console").Tap("Win_battle").PressKey(Key.Enter);
            Assert.Equal("!adm win", sent[^1]);
            // The history goes backwards: the first Up brings back the last command, and the
            // second one "wait".
            game.PressKey(Key.Up).PressKey(Key.Up).PressKey(Key.Enter);
            Assert.Equal("wait", sent[^1]);
            Backquote();
            Assert.Equal(ConsoleStatus.Off, console.Status);
            // No step passes between these events and the W, so the game gets them together. The
            // console must open and take the letter as text: "w" and the later "here" make
            // "where".
            PlayerInput.PressKey(Key.Backquote);
            PlayerInput.TypeText("`");
            PlayerInput.ReleaseKey(Key.Backquote);
            Type(Key.W, "w"); // in the same slow frame
            Assert.Equal(ConsoleStatus.Console, console.Status);
            Assert.Equal("wait", sent[^1]);
            game.TypeText("here").PressKey(Key.Enter);
            Assert.Equal("where", sent[^1]);

            void Backquote() => Type(Key.Backquote, "`");

            // Like a keyboard, which sends the key and its letter together.
            void Type(Key key, string letter)
            {
                PlayerInput.PressKey(key);
                PlayerInput.TypeText(letter);
                PlayerInput.ReleaseKey(key);
                game.Pair.Step(2);
            }
        });

    [Fact]
    public void On_a_production_realm_there_is_no_console()
    {
        const string refusal = "error_no_test_realm"; // The server's reply to any "!adm" command.
        using var pair = new ClientServerPair(new InProcessServer(content: BuiltContent.Game, isTestRealm: false));
        SavedGame.Get("middle").Load(pair);
        var serverMessages = new List<string>();
        pair.Server.EventSent += message => serverMessages.Add(message.data);
        Prefs.Set(QAConsole.SHOW_CHEAT_PANEL, 1);

        // On a test realm, the console would send "!adm win" twice: from its start file, and for the key W.
        string consoleFolder = Path.GetDirectoryName(SavedCommands);
        Directory.CreateDirectory(consoleFolder);
        File.WriteAllText(Path.Combine(consoleFolder, "AutoExec.txt"), "!adm win");
        new Driver(pair.StartGame()).WaitForIdle().PressKey(Key.W);
        Assert.DoesNotContain(serverMessages, text => text.Contains(refusal));

        Assert.Null(GetConsole(pair).OrNull());
        Assert.Empty(SceneObject.FindActiveComponents<QAConsole>());
        Assert.Empty(SceneObject.FindActiveComponents<CheatUI>());

        // A command that is really sent is refused, and the refusal is among the messages.
        var reply = pair.SendRequest(RemoteEventName.chat, new SendChatMessageData { Message = "!adm win" });
        // Proves that refusals do reach serverMessages. Otherwise, the check for their absence
        // above could pass just because nothing is recorded.
        Assert.Equal(refusal, reply.Error);
        Assert.Contains(serverMessages, text => text.Contains(refusal));
        PlaySession.ThrowOnLoggedErrors(pair, "Dev2Dev"); // Dev2Dev does not accept the number type of an offer's price.
    }

    /// <summary>
    /// The server must refuse everything, even if the client thinks that it is on a test realm, and shows all tools.
    /// </summary>
    [Fact]
    public void A_production_server_refuses_all_tester_commands_from_a_misled_client()
    {
        using var pair = new ClientServerPair(new InProcessServer(content: BuiltContent.Game, isTestRealm: false));
        SavedGame.Get("middle").Load(pair);
        // Must be in place before StartGame, so that the client already gets the changed status
        // while it starts. The server itself stays a production realm.
        AsyncServices.Http = new FakeEnvironmentTransport(AsyncServices.Http);
        var game = new Driver(pair.StartGame()).WaitForIdle();
        // If the client were not misled, it would hold the commands back, and the rest would pass
        // without testing the server.
        Assert.True(GetConsole(pair).IsCheatsWork);
        string before = DescribeAccount();
        game.ToggleTesterMenu();
        // The names come from the registry of handlers, so a newly registered command is covered
        // without a change here.
        foreach (string command in HandlerRegistry.Default.Commands.Keys)
            GetConsole(pair).Submit("!adm " + command);
        game.PressKey(Key.T).Tap("QA").Tap("Skip the tutorial").Tap("Cancel").Tap("close");
        Assert.Equal(before, DescribeAccount());

        foreach (var setting in (ClientSettingType[])[ClientSettingType.DebugBattle, ClientSettingType.StepBattle])
            game.GetService<ClientSettingsController>().ChangeSetting(setting, true);
        game.StartBattle("camp_1_3").PlaceHeroes().StartRound().PressKey(Key.W).Wait(1);
        // On a test realm, W would win the battle. This status shows that the fight still goes on.
        Assert.Equal(BattleStatus.Update, PlacementActions.Battle.Status.Value);
        Assert.Empty(SceneObject.FindActiveComponents<DebugUnitInfo>());
        PlaySession.ThrowOnLoggedErrors(pair, "error_no_test_realm");

        // Reads the account in a turn on the server, so the comparison does not depend on what the
        // client believes. Only the parts listed here are compared; a command that changes another
        // part is noticed only once that part is added.
        string DescribeAccount() =>
            pair.RunTurn(turn =>
                Json.Write(
                    new
                    {
                        turn.Account.Inventory,
                        turn.Account.Recipes,
                        turn.Account.Crafts,
                        turn.Account.Labyrinth,
                        turn.Account.Arena,
                        turn.Account.Chat,
                        turn.Account.Payments,
                    }
                )
            );
    }

    /// <summary>
    /// Passes calls on to the real transport and changes only the replies to status requests, whose
    /// environment becomes dev. This misleads the client alone, as nothing on the server is
    /// touched.
    /// </summary>
    sealed class FakeEnvironmentTransport(IHttpTransport real) : IHttpTransport
    {
        public HttpCall Send(HttpCall call, Action<HttpReply> done) =>
            real.Send(
                call,
                reply =>
                {
                    if (call.Url.Contains("/status?"))
                    {
                        var metadata = Json.Read<ServerMetadata>(reply.Text);
                        metadata.Environment = EnvironmentType.dev;
                        reply = reply with { Body = Encoding.UTF8.GetBytes(Json.Write(metadata)) };
                    }
                    done(reply);
                }
            );

        public void RunCallbacks() => real.RunCallbacks();

        public void Dispose() => real.Dispose();
    }
}
