/*
 * Checks the workshop's own tools: the driver that plays sessions, the checks that end a session
 * with an error, and the command-line program. Tests that expect a failure give their actions to
 * GetFailure, which plays them in a new game and returns the message of the exception for
 * comparison. Tests of the program start it as a separate process through RunDrive and judge it by
 * its exit code and error output.
 */
namespace Korvo.Tests;

using System.Diagnostics;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.Tasks;
using Korvo.UI;

/// <summary>All sessions rely on the workshop, so it must fail whenever a player could not do the same.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class DriverTests
{
    /// <summary>
    /// Assert.Throws accepts exactly this type, so a session that succeeds or fails with another
    /// exception also fails the test.
    /// </summary>
    static string GetFailure(Action<Driver> actions) =>
        Assert.Throws<PlayException>(() => PlaySession.New.WithoutWindow.Run(actions)).Message;

    /// <summary>
    /// The whole text must match, including case, and First throws if no active label has it.
    /// </summary>
    static Label FindLabel(string text) => SceneObject.FindActiveComponents<Label>().First(label => label.Text == text);

    [Fact]
    public void A_tap_hits_the_topmost_object() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.GoBack().Tap("Storage");
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            Assert.True(DialogWindow.IsAnyShowed);
            // A dialog now lies over the town. The town is still the current node, but its button
            // must no longer count as a target.
            Assert.DoesNotContain("Storage", Screen.ClickTargets.Select(Screen.GetDisplayName));
            game.GoBack().Tap("storage");
            Assert.NotEqual(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void ReturnToTown_works_with_any_number_of_unopened_chests() =>
        PlaySession.New.WithoutWindow.Run(game =>
            game.RunTurn(turn => turn.Grant(ItemType.LOOTBOX.Of("chest_wood", 20))).ReturnToTown()
        );

    /// <summary>
    /// The option (?s) lets a dot match line breaks too, so the list of targets may stretch over
    /// several lines before it comes to Storage.
    /// </summary>
    [Fact]
    public void A_failed_tap_lists_the_visible_targets() =>
        Assert.Matches(
            "(?s)^\"Dragon\" is not on the screen.\n.*To tap: .*Storage",
            GetFailure(game => game.Tap("Dragon"))
        );

    [Fact]
    public void A_session_fails_if_client_and_server_disagree()
    {
        long coins = 0;
        string failure = GetFailure(game =>
        {
            // Read before the client's amount is changed, because the expected message names what
            // the server still has.
            coins = game.GetCurrencyAmount("soft");
            game.GetService<PlayerCurrencies>().GetCurrencyItem("soft").Count.Value = 7;
        });
        Assert.Equal(
            $"Client and server disagree: only the client has 7 soft; only the server has {coins} soft.",
            failure
        );
    }

    [Fact]
    public void A_session_fails_on_a_logged_error_unless_it_is_expected()
    {
        Assert.Contains("The roof leaks", GetFailure(_ => LogError()));

        // The same error must now pass. The allowed text is only a part of the logged one.
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.AllowErrors("roof");
            LogError();
        });

        static void LogError() => VantorLog.LogError(LogCategory.UI, "The roof leaks");
    }

    /// <summary>
    /// The failure shows up through the server's log, not as an answer to the request.
    /// </summary>
    [Fact]
    public void A_session_fails_on_a_request_without_a_handler() =>
        Assert.Contains(
            "The server has logged",
            GetFailure(game => game.Pair.SendRequest(RemoteEventName.callback, new SimpleStringDto()))
        );

    [Fact]
    public void A_restart_during_forge_work_gives_a_clear_error() =>
        Assert.StartsWith(
            "The forge has closed.",
            GetFailure(game =>
            {
                // The restart is started but not awaited, so the forge closes while its work is
                // being done.
                game.OpenForge("make_sword_1").GetService<TaskFactory>().Create<RestartTask>().Start();
                game.DoForgeWork();
            })
        );

    [Theory]
    [InlineData("town.storage_title", 0, "is a key")]
    [InlineData("A name that is far too long for the little button that it stands on", 0, "is cut off")]
    [InlineData("Storage", -100, "is outside the window")]
    public void Flaws_of_texts_on_the_screen_are_found(string text, float moved, string flaw) =>
        Assert.Contains(
            flaw,
            GetFailure(game =>
            {
                // The label must be found before its text is replaced, because the search uses the
                // old text.
                var label = FindLabel("Storage");
                label.Text = text;
                // The shift is a division of floats: -100 gives -1, and 0 leaves the button in
                // place, so each row has just one flaw.
                label.Object.GetComponentInParent<Button>().Transform.Parent.Position += new System.Numerics.Vector3(
                    0,
                    moved / 100,
                    0
                );
                game.CheckScreen("workshop/" + flaw);
            })
        );

    [Theory]
    [InlineData("old", "list", "There is no saved game \"old\"")]
    [InlineData("new", "list; jump 3", "\"jump 3\" isn't a step. See ./drive --help.")]
    [InlineData("new", "wait soon", "\"wait soon\" isn't a step. See ./drive --help.")]
    [InlineData("new", "send GoToHomeScreen; send nope", "The message \"nope\" has no receiver.")]
    [InlineData("new", "tap 99999,5", "\"99999,5\" is outside the window.")]
    [InlineData("new", "open CellarNode", "There is no screen \"CellarNode\"")]
    public void Invalid_arguments_give_a_single_error_message(string savedGame, string script, string sentence)
    {
        var (code, errors) = RunDrive(savedGame, script);
        // Code 1 is what the program returns for errors that it expects and reports itself.
        Assert.Equal(1, code);
        // Single fails if there is a second line, such as a stack trace or a list of what is on
        // the screen.
        Assert.StartsWith(sentence, Assert.Single(errors.Split('\n')));
    }

    /// <summary>A script can end in the future, but the game's clock never goes back, and never stands still.</summary>
    [Theory]
    [InlineData("wait 30m")] // A script starts one hour in the past, so this one ends there too.
    [InlineData("wait 90m")] // This one ends in the future.
    public void A_game_played_by_a_script_can_be_continued_at_once(string script)
    {
        string folder = Directory.CreateTempSubdirectory("korvo-drive-").FullName;
        Assert.Equal((0, ""), RunDrive("new", script, "--data", folder));

        string players = Path.Combine(folder, "server/players.db");
        // The server opens the database that the script left, but with the real time. It is
        // disposed at the end of this block, before the folder is deleted.
        using (
            var server = new InProcessServer(players, BuiltContent.Game, time: new() { Now = DateTimeOffset.UtcNow })
        )
        {
            long endOfScript = server.Store.Query("SELECT latest FROM clock", row => row.GetInt64(0)).Single();
            var start = server.Game.Now;
            // After "wait 90m" the script has ended about 30 minutes ahead of the real time, so
            // the server must start from the stored time instead. After "wait 30m" it has ended
            // about 30 minutes behind, and the real time is late enough.
            Assert.True(start.ToUnixTimeSeconds() >= endOfScript);

            // Even a clock that starts ahead of the real time must move on by exactly the time of
            // the step.
            server.Step(TimeSpan.FromSeconds(5));
            Assert.Equal(start.AddSeconds(5), server.Game.Now);
        }
        Directory.Delete(folder, recursive: true);
    }

    static (int Code, string Errors) RunDrive(params string[] arguments)
    {
        using var drive = Process.Start(
            new ProcessStartInfo(SystemInfo.GetExecutablePath("Korvo.Workshop"), arguments)
            {
                RedirectStandardError = true,
            }
        );
        // The errors are read to their end before the wait. The other way round, a program that
        // fills the pipe would block, and both processes would wait for each other.
        string errors = drive.StandardError.ReadToEnd();
        drive.WaitForExit();
        return (drive.ExitCode, errors.Trim());
    }
}
