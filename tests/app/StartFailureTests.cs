/*
 * Runs a client with its server and disturbs the connection, the server's answers, or the files
 * and content of the client. A typical test causes the trouble, waits for its message with
 * WaitForText, ends the trouble, and then expects the town or the battle again. A new
 * Game.GlobalContainer is the sign of a full restart, while a mere reconnect keeps the old one.
 * Handlers are subscribed through services of the running client, so this must happen after its
 * start and before the awaited event. Time is counted in frames.
 */
namespace Korvo.Tests.App;

using System.Runtime.CompilerServices;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Content;
using Korvo.Core.Signals;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Remote;
using Korvo.SceneManagment;
using Korvo.Tasks;
using Korvo.UI;
using Korvo.UI.Screens;

/// <summary>Whatever keeps the player from the town, the game reports it and offers a button to continue.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class StartFailureTests : IDisposable
{
    /// <summary>
    /// WaitForText also finds this as a part of a longer text, but the check that it has
    /// disappeared compares whole texts. It must therefore be the complete text of the screen.
    /// </summary>
    const string Reconnecting = "The connection was lost. Reconnecting…";

    /// <summary>
    /// Converts seconds to frames: 20 seconds are 1000 steps.
    /// </summary>
    const int FramesPerSecond = 50;

    /// <summary>Enough for a new window to open, and for its buttons to accept taps after half a second.</summary>
    const int OpeningFrames = 40;

    /// <summary>
    /// The client is not started here, so that a test can prepare the server or the files first.
    /// </summary>
    readonly ClientServerPair _pair = new();

    Driver GameDriver => new(_pair);

    public void Dispose() => _pair.Dispose();

    Driver Play(string savedGame)
    {
        // The saved game must be in place before the client starts and signs in.
        SavedGame.Get(savedGame).Load(_pair).StartGame();
        return GameDriver.WaitForIdle();
    }

    void WaitForText(string text, string screenshot = null)
    {
        // The given text may be a part of the shown one. The frames afterwards let the window
        // finish opening, so the caller can tap its buttons at once.
        StartTests
            .ConfirmWindowsUntil(_pair, () => Screen.Texts.Any(shown => shown.Contains(text)), text)
            .Step(OpeningFrames);
        if (screenshot != null)
            GameDriver.CheckScreen("Trouble " + screenshot);
    }

    /// <summary>Waits for the town without confirming any message box.</summary>
    void WaitForTown()
    {
        // Call this before the town is reached, because an earlier Started event would be missed.
        bool isInTown = false;
        _pair.Client.Started += () => isInTown = true;
        StartTests.ConfirmWindowsUntil(_pair, () => isInTown, "the town");
    }

    /// <summary>
    /// Stops the server once, when the client starts the task with this name and, if given, this first parameter.
    /// </summary>
    void StopServerAt(string task)
    {
        bool isDone = false;
        _pair
            .GetService<GameMessenger>()
            .Subscribe<TaskSignal>(signal =>
            {
                // Gives, for example, "LoadingWindowTask False". As just the beginning is
                // compared, a name alone matches the task with any first parameter. The task needs
                // at least one parameter.
                string started = $"{signal.TaskData.TaskName} {signal.TaskData.TaskParameters[0]}";
                if (isDone || !started.StartsWith(task))
                    return;
                // The task may run again while the client recovers, and must not stop the server a
                // second time.
                isDone = true;
                _pair.Server.IsDown = true;
            });
    }

    /// <summary>
    /// Counts in the whole log so far, not since the last call. To see what an event adds, compare
    /// with a count from before it.
    /// </summary>
    int CountLogLines(string text) => _pair.Log.Count(line => line.Contains(text));

    // ---- the connection is lost ----

    [Fact]
    public void After_an_outage_the_client_reconnects_without_reloading()
    {
        _pair.StartGame();
        // A reload would show in three ways: another container, another city scene, or further
        // downloads. All three are noted before the outage.
        var services = Game.GlobalContainer;
        var city = Scenes.Find("Scene_City");
        var downloads = CountLogLines("TaskStarted|Download");
        _pair.Server.IsDown = true;
        WaitForText(Reconnecting, screenshot: "1 reconnecting");
        _pair.Step(20 * FramesPerSecond).Server.IsDown = false;
        _pair.WaitForReconnect();

        Assert.Equal(services, Game.GlobalContainer);
        Assert.Equal(city, Scenes.Find("Scene_City"));
        Assert.Equal(downloads, CountLogLines("TaskStarted|Download"));
        Assert.Contains("Town hall", Screen.Texts);
        Assert.DoesNotContain(Reconnecting, Screen.Texts);
        Assert.Empty(SceneObject.FindActiveComponents<LoadingWindow>());
        // The lost connection must not remain on the server beside the new one.
        Assert.Single(_pair.Server.Connections);
    }

    [Fact]
    public void A_warning_is_shown_while_the_server_does_not_respond()
    {
        static bool IsMarked() => Screen.FindObjects("weak-signal").Length > 0;
        _pair.StartGame();
        // Unlike IsDown, this is used for a server that stays connected but does not answer.
        _pair.Server.IsHanging = true;
        _pair.WaitUntil(IsMarked, "the warning");
        _pair.Server.IsHanging = false;
        _pair.WaitUntil(() => !IsMarked(), "the end of the warning");
    }

    /// <summary>Escape must neither leave the reconnect screen, nor return to it later and get stuck there.</summary>
    [Fact]
    public void Escape_does_nothing_while_the_client_reconnects()
    {
        _pair.StartGame();
        // Opens a screen above the town, so that Escape has something to go back from.
        GameDriver.SendUiMessage("show_barracks_screen_node");
        Assert.Equal("BarracksScreenNode", Screen.CurrentNode);
        _pair.Server.IsDown = true;
        WaitForText(Reconnecting);
        GameDriver.GoBack();
        Assert.Equal("ReconnectNode", Screen.CurrentNode);

        _pair.Server.IsDown = false;
        _pair.WaitForReconnect();
        // Now Escape works again. It must lead from the barracks to the town, and not to the
        // reconnect screen.
        GameDriver.GoBack();
        Assert.Equal(Driver.TownNode, Screen.CurrentNode);
    }

    [Fact]
    public void Reconnecting_leaves_no_tasks_in_memory()
    {
        _pair.StartGame();
        var tasks = Reconnect();
        // With an empty list, the last check would pass without proving anything.
        Assert.NotEmpty(tasks);
        Reconnect(); // Until then, the client still holds the tasks of the last reconnect.
        GC.Collect();
        // Selects the names of the tasks that are still alive, so that a failure shows which ones
        // they are.
        Assert.Empty(tasks.Select(task => task.Target).OfType<BaseTask>().Select(task => task.TaskName));

        // If this were inlined, its local variables could keep the tasks alive in the calling
        // method. The list holds weak references, so it does not keep them alive itself.
        [MethodImpl(MethodImplOptions.NoInlining)]
        List<WeakReference> Reconnect()
        {
            var seen = new List<WeakReference>();
            using var listening = _pair
                .GetService<GameMessenger>()
                .Subscribe<TaskSignal>(signal => seen.Add(new(signal.TaskData)));
            // Closes the connection but leaves the server running, so the client can reconnect at
            // once.
            _pair.Server.Connections.Single().Close();
            _pair.WaitForReconnect();
            return seen;
        }
    }

    /// <summary>
    /// A restart first waits for the next frame, that is, for as long as the last one has taken. Here, that would be ten
    /// minutes.
    /// </summary>
    [Fact]
    public void The_client_restarts_at_once_even_if_it_was_suspended_for_ten_minutes()
    {
        _pair.StartGame().StepClient(TimeSpan.FromMinutes(10)); // A single frame.
        var before = Game.GlobalContainer;
        _pair.GetService<TaskFactory>().Create<RestartTask>().Start();
        // These 100 frames are two seconds, far too few if the restart waited for ten minutes of
        // game time.
        _pair.Step(2 * FramesPerSecond);
        Assert.NotSame(before, Game.GlobalContainer);
        WaitForTown();
    }

    [Fact]
    public void Keys_are_ignored_while_the_client_shuts_down()
    {
        void PressEscape()
        {
            PlayerInput.PressKey(Key.Escape);
            // Without the release, the key would still be down at the next press.
            PlayerInput.ReleaseKey(Key.Escape);
            _pair.Step();
        }

        // Normally, the key is logged and closes the settings.
        _pair.StartGame();
        GameDriver.SendUiMessage("show_settingsScreen_node").WaitForIdle();
        PressEscape();
        Assert.Equal(1, CountLogLines("BackButtonClick"));

        // The settings are opened again, so that Escape would have a window to close if it were
        // not ignored.
        GameDriver.WaitForIdle().SendUiMessage("show_settingsScreen_node").WaitForIdle();
        _pair.GetService<TaskFactory>().Create<RestartTask>().Start();
        PressEscape();
        // Still 1, from the first press: the one during the restart must not be logged.
        Assert.Equal(1, CountLogLines("BackButtonClick"));
    }

    /// <summary>
    /// The restart closes all windows one by one. This must not open the question whether to leave the game.
    /// </summary>
    [Fact]
    public void A_restart_on_the_way_back_to_the_town_does_not_ask_whether_to_leave_the_game()
    {
        // The player has just closed the storage, and its screen is still disappearing.
        Play("middle").ReturnToTown().Tap("Storage").TapWithoutWaiting("close");

        var before = Game.GlobalContainer;
        _pair.GetService<TaskFactory>().Create<RestartTask>().Start();
        // Stops at whichever comes first, so a question that opens makes the test fail at once
        // instead of running into the time limit.
        _pair.WaitUntil(() => Game.GlobalContainer != before || DialogWindow.IsAnyShowed, "the restart");
        Assert.False(DialogWindow.IsAnyShowed);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_long_outage_shows_a_message_and_the_client_keeps_trying(bool isTapped)
    {
        _pair.StartGame().Server.IsDown = true;
        WaitForText("The game server isn't answering", screenshot: "2 no server");
        // The outage lasts another 3000 frames, so the client must still be trying long after the
        // message appeared.
        _pair.Step(60 * FramesPerSecond).Server.IsDown = false;
        if (isTapped)
            GameDriver.TapWithoutWaiting("OK");
        bool isInTown = false;
        _pair.Client.Started += () => isInTown = true;
        // Waits without confirming anything, so in the case without a tap the client has to get
        // past its message by itself.
        _pair.WaitUntil(() => isInTown, "the town, without another tap");
    }

    [Fact]
    public void The_client_waits_for_a_server_that_fails_during_sign_in()
    {
        _pair.Client.Start();
        // Can be called after Start, because the sign-in task begins only in later frames.
        StopServerAt(nameof(ReceiveAuthTokenTask));
        WaitForText("The game server isn't answering");
        _pair.Server.IsDown = false;
        WaitForTown();
    }

    [Fact]
    public void The_player_returns_to_the_battle_automatically_after_an_outage()
    {
        _pair.StartGame();
        GameDriver.StartBattle("camp_1_1");
        _pair.Server.IsDown = true;
        WaitForText("The game will continue", screenshot: "2 lost in a battle");
        _pair.Step(60 * FramesPerSecond).Server.IsDown = false;
        // The node is null during the restart. Waiting for that first keeps a screen from before
        // the restart from being taken for the return.
        GameDriver
            .WaitUntil(() => Screen.CurrentNode == null, "the restart")
            .WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the return to the battle");
    }

    [Theory]
    [InlineData(nameof(MetaServerInitTask))]
    [InlineData(nameof(GetPlayerStageTask))]
    [InlineData(nameof(WaitUINodeTask))]
    [InlineData(nameof(WaitingTask))]
    public void A_connection_lost_during_startup_shows_a_message(string step)
    {
        _pair.Client.Start();
        StopServerAt(step);
        WaitForText("The connection to the server was lost.");
        // The server must be back before the tap, so that the restart can succeed.
        _pair.Server.IsDown = false;

        var before = Game.GlobalContainer;
        GameDriver.TapWithoutWaiting("OK");
        _pair.WaitUntil(() => Game.GlobalContainer != before, "the restart");
        WaitForTown();
    }

    /// <summary>
    /// The change to the town and the reconnect both use the loading screen. One could hide it for the other, and show
    /// an empty town until the server is back.
    /// </summary>
    [Theory]
    [InlineData("WaitingEvent")]
    [InlineData("WaitUINodeTask")]
    [InlineData("LoadingWindowTask False")] // Hides the loading screen.
    public void Losing_the_connection_on_the_way_to_town_never_shows_an_empty_town(string step)
    {
        _pair.StartGame();
        // Subscribed after the first arrival in the town, so it reacts to the tasks of the second
        // loading, which begins below.
        StopServerAt(step);
        // Loads the town again, as after a battle.
        _pair
            .GetService<SceneTransitorHelper>()
            .TransitToCity(showFade: true, "TownScreenNode", onLoadingComplete: null);
        WaitForText(Reconnecting);

        for (int frame = 0; frame < 500; frame++)
        {
            _pair.Step();
            // Checked in each of the 500 frames, which are ten seconds. No window would uncover
            // the empty town, and two would mean that the transition and the reconnect each show
            // their own.
            Assert.Single(SceneObject.FindActiveComponents<LoadingWindow>());
        }
        _pair.Server.IsDown = false;
        _pair.WaitForReconnect();
        Assert.Contains("Town hall", Screen.Texts);
    }

    [Fact]
    public void Level_up_popups_hidden_by_a_lost_connection_are_shown_again()
    {
        _pair.StartGame();
        // Both messages are sent together, so the popup for level 8 has to wait until that for
        // level 7 is closed.
        _pair.Server.Game.Broadcast(RemoteEventName.player_level_up, new PlayerLevelUpDto { Level = 7, Reward = [] });
        _pair.Server.Game.Broadcast(RemoteEventName.player_level_up, new PlayerLevelUpDto { Level = 8, Reward = [] });
        for (int level = 7; level <= 8; level++)
        {
            _pair.WaitUntil(() => Screen.Texts.Contains($"{level}"), "the level-up popup").Step(OpeningFrames);
            // The popup is interrupted before the player has confirmed it, so the same level must
            // appear again before the next one.
            _pair.Server.Connections.Single().Close();
            _pair.WaitForReconnect();
            _pair.WaitUntil(() => Screen.Texts.Contains($"{level}"), "the level-up popup again").Step(OpeningFrames);
            GameDriver.TapWithoutWaiting("Continue");
        }
        // Gives a popup that is wrongly repeated two seconds to appear.
        _pair.Step(2 * FramesPerSecond);
        Assert.Equal(Driver.TownNode, Screen.CurrentNode);
    }

    [Fact]
    public void A_level_up_popup_covered_by_another_screen_reappears_afterwards()
    {
        _pair.StartGame();
        _pair.Server.Game.Broadcast(RemoteEventName.player_level_up, new PlayerLevelUpDto { Level = 7, Reward = [] });
        _pair.WaitUntil(() => Screen.CurrentNode == "PlayerLevelUpPopupNode", "the level-up popup");
        // Opens another screen over the popup and leaves it again, without any tap on the popup
        // itself.
        GameDriver.SendUiMessage(UIEvents.UIEventsName.SHOW_SPELLS_SCREEN_NODE).GoBack();
        _pair
            .WaitUntil(() => Screen.CurrentNode == "PlayerLevelUpPopupNode", "the level-up popup again")
            .Step(OpeningFrames);
        Assert.Contains("7", Screen.Texts);
        GameDriver.TapWithoutWaiting("Continue");
        _pair.Step(2 * FramesPerSecond);
        Assert.Equal(Driver.TownNode, Screen.CurrentNode);
    }

    [Fact]
    public void Rewards_hidden_by_a_lost_connection_are_shown_again()
    {
        _pair.StartGame();
        // The different amounts tell the two rewards apart on the screen.
        foreach (int count in (int[])[11, 12])
            _pair.Server.Game.Broadcast(
                RemoteEventName.reward,
                new RewardDto
                {
                    RewardContainer = new SimpleRewardContainer
                    {
                        Reward =
                        [
                            new()
                            {
                                TemplateId = "soft",
                                Types = ItemType.COIN,
                                Count = count,
                            },
                        ],
                    },
                }
            );
        foreach (int count in (int[])[11, 12])
        {
            _pair.WaitUntil(() => Screen.Texts.Contains($"{count}"), $"reward {count}").Step(OpeningFrames);
            // The outage lasts until the reconnect screen has covered the reward, and then four
            // more seconds.
            _pair.Server.IsDown = true;
            WaitForText(Reconnecting);
            _pair.Step(4 * FramesPerSecond).Server.IsDown = false;
            _pair.WaitForReconnect();
            _pair.WaitUntil(() => Screen.Texts.Contains($"{count}"), $"reward {count} again").Step(OpeningFrames);
            GameDriver.GoBack();
        }
    }

    /// <summary>Closed windows keep their state. Still, each must be able to ask again after a lost reply.</summary>
    [Fact]
    public void A_request_interrupted_by_a_lost_connection_can_be_repeated()
    {
        var game = Play("middle");
        var requests = new List<RemoteEventName>();
        _pair.GetService<GameMessenger>().Subscribe<RequestToServerSignal>(signal => requests.Add(signal.RequestName));
        (RemoteEventName, string, string[])[] windows =
        [
            (RemoteEventName.player_try_delete_account, "AccountRemovePopupNode", ["Delete it"]),
            (RemoteEventName.rate_us, "RateUsPopupNode", ["Continue", "star-empty", "Answer"]),
            (RemoteEventName.replay_data, "ReplayListNode", ["Watch"]),
            (RemoteEventName.unit_unlock, "BarracksScreenNode", ["Invite"]),
            (RemoteEventName.unit_up, "CharacterLevelUpPopupNode", ["Up one level"]),
        ];
        // The last tap of each row sends the request, and those before it lead there. For rate_us,
        // "Continue" and "star-empty" come first, and "Answer" sends.
        foreach (var (request, window, taps) in windows)
            for (int attempt = 1; attempt <= 2; attempt++)
            {
                // The second attempt is the decisive one: it opens a window that was closed while
                // its request had no reply.
                Gallery.OpenNode(game, window);
                foreach (string tap in taps[..^1])
                    game.Tap(tap);
                // Forgets the requests made on opening the window, so that the check sees just
                // those of the last tap.
                requests.Clear();
                game.TapWithoutWaiting(taps[^1]);
                Assert.Contains(request, requests);
                _pair.Server.DropConnections();
                game.WaitForRecovery();
            }
    }

    /// <summary>The search begins only after its screen has opened, and the connection may be lost by then.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(10)]
    public void An_opponent_search_interrupted_by_a_lost_connection_can_be_restarted(int frames)
    {
        const string searchButton = "pay"; // It shows the price of a search.
        var game = Play("late");
        Gallery.OpenNode(game, "LadderScreenNode");
        game.TapWithoutWaiting(searchButton).Pair.Step(frames).Server.DropConnections();

        Gallery.OpenNode(game.WaitForRecovery(), "LadderScreenNode");
        // "Cancel" belongs to a running search, so this tap shows that the second search has
        // begun.
        game.Tap(searchButton).Tap("Cancel").ReturnToTown();
    }

    [Theory]
    [InlineData("LoadingWindowTask True")] // Shows the loading screen.
    [InlineData("OpenSceneTask Scene_Battle")]
    [InlineData("WaitingForUnitsLoadTask")]
    public void A_connection_lost_while_a_battle_loads_shows_a_message(string step)
    {
        _pair.StartGame();
        // Must come before the mission starts, or the task could begin unnoticed.
        StopServerAt(step);
        GameDriver.SendUiMessage("TryStartMission@camp_1_1");
        WaitForText("The connection to the server was lost.");
        _pair.Server.IsDown = false;
        GameDriver.TapWithoutWaiting("OK");
        WaitForTown();
    }

    /// <summary>If the server does not reply, this message is the only way out of the arena.</summary>
    [Fact]
    public void The_lost_connection_message_reappears_after_another_message_replaced_it()
    {
        const string lost = "The connection to the server was lost.";
        _pair.StartGame();
        GameDriver.StartBattle("camp_1_1");
        _pair.Server.IsDown = true;
        WaitForText(lost);
        // Shows another error in place of the message. The server is still down, so the client
        // itself has to bring the message back.
        Error.ShowError("error_server");
        _pair.Step(2);
        Assert.DoesNotContain(Screen.Texts, text => text.Contains(lost));
        GameDriver.Wait(0.5).TapWithoutWaiting("OK"); // A new button ignores taps for half a second.
        WaitForText(lost);
        _pair.Server.IsDown = false;
        GameDriver
            .TapWithoutWaiting("OK")
            .WaitUntil(() => Screen.CurrentNode == null, "the restart")
            .WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the return to the battle");
    }

    /// <summary>
    /// Must match the line in the log. With a wrong text, the tests that expect no check would pass
    /// without proving anything.
    /// </summary>
    const string ConnectionChecked = "check connection success";

    [Fact]
    public void Ten_minutes_in_the_background_change_neither_the_screen_nor_the_connection()
    {
        _pair.StartGame();
        GameDriver.SendUiMessage("show_barracks_screen_node");
        var connection = _pair.Server.Connections.Single();

        Device.ReportFocus(false);
        // Losing the focus is not the same as sleep: the game goes on for these ten minutes.
        _pair.Step().Wait(TimeSpan.FromMinutes(10));
        Device.ReportFocus(true);
        _pair.Step(4 * FramesPerSecond);
        Assert.Equal("BarracksScreenNode", Screen.CurrentNode);
        Assert.Same(connection, _pair.Server.Connections.Single());
        Assert.Equal(0, CountLogLines("Try restart")); // The client did not even begin to renew it.
        Assert.Equal(0, CountLogLines(ConnectionChecked)); // There was no reason to check it.
    }

    /// <summary>
    /// Up to 30 seconds of sleep have no effect, 30.5 lead to a check, and 120 to a new connection
    /// without a check. The next test shows that a whole minute still leads to a check.
    /// </summary>
    [Theory]
    [InlineData(30, 0, 0)]
    [InlineData(30.5, 1, 0)]
    [InlineData(120, 0, 1)]
    public void The_length_of_device_sleep_decides_whether_the_connection_is_checked_or_renewed(
        double seconds,
        int checks,
        int reconnects
    )
    {
        var signals = new List<FastReconnectCompleteSignal>();
        _pair.StartGame().GetService<GameMessenger>().Subscribe<FastReconnectCompleteSignal>(signals.Add);
        // The server's clock moves by the same time, so that both sides agree after the sleep.
        _pair.Server.Time.Advance(TimeSpan.FromSeconds(seconds));
        Device.ReportPause(TimeSpan.FromSeconds(seconds));
        _pair.Step(4 * FramesPerSecond);
        Assert.Equal(checks, CountLogLines(ConnectionChecked));
        Assert.Equal(reconnects, CountLogLines("Fast reconnect successful"));
        Assert.Equal(new FastReconnectCompleteSignal[reconnects], signals); // Handlers receive no object.
        Assert.DoesNotContain("Checking the connection", Screen.Texts);
    }

    [Fact]
    public void A_failed_connection_check_renews_the_connection()
    {
        // The check asks the server for its time. The failure must be prepared before the device
        // reports the pause, since the check begins right then.
        _pair.StartGame().Server.Game.FailNextRequest(RemoteEventName.time, "error_server");
        Device.ReportPause(TimeSpan.FromMinutes(1));
        Assert.Contains("Checking the connection", Screen.Texts);
        _pair.WaitForReconnect();
    }

    // ---- the server refuses ----

    [Fact]
    public void Maintenance_is_announced_and_the_player_can_retry_until_it_ends()
    {
        _pair.StartGame();
        // Five seconds on the server's clock leave the client connected at first, so it is in the
        // town when the maintenance begins.
        var start = _pair.Server.Time.Now.AddSeconds(5);
        _pair.Server.Game.ScheduleMaintenance(start, start.AddHours(1));
        WaitForText("Back soon", screenshot: "3 maintenance");

        // Escape also tries again. Otherwise, it would leave the player on a screen without buttons.
        Action[] waysToTryAgain =
        [
            () => PlayerInput.PressKey(Key.Escape),
            () => GameDriver.TapWithoutWaiting("Try again"),
        ];
        foreach (var tryAgain in waysToTryAgain)
        {
            // Read again for each attempt, because each restart creates a new container.
            var before = Game.GlobalContainer;
            tryAgain();
            _pair.WaitUntil(() => Game.GlobalContainer != before, "the next attempt");
            WaitForText("Back soon");
        }

        // The maintenance has already begun, so another full hour is enough to pass its end.
        _pair.Server.Time.Advance(TimeSpan.FromHours(1));
        GameDriver.TapWithoutWaiting("Try again");
        WaitForTown();
    }

    [Fact]
    public void An_optional_update_can_be_postponed()
    {
        // Set before the start, because the client learns the state of its version while it
        // starts.
        _pair.Server.Game.Realm.VersionStatus = ClientVersionStatus.UpdateAvailable;
        _pair.Client.Start();
        WaitForText("There's a new version", screenshot: "4 update");
        GameDriver.TapWithoutWaiting("Later");
        WaitForTown();
    }

    [Fact]
    public void A_required_update_lets_the_player_only_update_or_quit()
    {
        _pair.Server.Game.Realm.VersionStatus = ClientVersionStatus.UpdateRequired;
        _pair.Client.Start();
        WaitForText("Please update the game", screenshot: "5 required update");
        PlayerInput.PressKey(Key.Escape);
        _pair.Step(2 * FramesPerSecond);
        // Escape must neither offer to postpone the update nor lead on to the login screen.
        Assert.DoesNotContain("Later", Screen.Texts);
        Assert.Empty(SceneObject.FindActiveComponents<LoginScreenView>());

        using var browser = new FakeBrowser();
        GameDriver.TapWithoutWaiting("Update");
        // The link is caught instead of opened. The test then requests the page from the server
        // itself, to see that the button leads to an existing one.
        var downloadPage = new Uri(browser.OpenedUrls.Single());
        Assert.Equal(200, _pair.Server.Game.HandleRequest(new("GET", downloadPage, null)).Status);
        GameDriver.TapWithoutWaiting("Quit");
        Assert.True(Device.IsQuitting);
    }

    [Fact]
    public void A_disabled_version_shows_a_message()
    {
        _pair.Server.Game.Realm.VersionStatus = ClientVersionStatus.Disable;
        _pair.Client.Start();
        WaitForText("This version of the game is too old.");
        // The version must be accepted again before the tap, because the client then makes its
        // next attempt.
        _pair.Server.Game.Realm.VersionStatus = ClientVersionStatus.Ok;
        GameDriver.TapWithoutWaiting("OK");
        WaitForTown();
    }

    /// <summary>
    /// A known error is shown with its text, and an unknown one with its key. An expired token is
    /// replaced without any message, so there is nothing to tap.
    /// </summary>
    [Theory]
    [InlineData("error_server", "The server tripped over something. Please try again.")]
    [InlineData("error_unheard_of", "error_unheard_of")]
    [InlineData("error_token_expired", null)]
    public void A_refused_sign_in_is_repeated_with_a_new_token(string error, string shown)
    {
        _pair.Server.Game.FailNextRequest(RemoteEventName.login, error);
        _pair.Client.Start();
        if (shown != null)
        {
            WaitForText(shown, screenshot: "6 refused");
            GameDriver.TapWithoutWaiting("OK");
        }
        WaitForTown();
        // One token for the refused sign-in and one for its repetition.
        Assert.Equal(2, CountLogLines("Get token from server"));
    }

    // ---- the disk ----

    /// <summary>A file in the place of the folder prevents all writing there, like a full disk.</summary>
    [Fact]
    public void A_download_on_a_full_disk_shows_a_message_and_can_continue_later()
    {
        string blocker = Path.Combine(Folders.Data, "bundles_temp");
        File.WriteAllText(blocker, "");
        _pair.ExpectsFaults = true;
        _pair.Client.Start();
        WaitForText("free space on your disk", screenshot: "7 full disk");
        Assert.Contains(Screen.Texts, text => text.Contains("Can't download bundles by labels: Config"));
        // Stands for freed space, and must happen before the tap that continues the download.
        File.Delete(blocker);
        GameDriver.TapWithoutWaiting("OK");
        WaitForTown();
    }

    [Fact]
    public void A_full_server_disk_is_reported_at_sign_in()
    {
        // SQLite does not lower this limit below the present size of the database, so 1 means that
        // no page can be added.
        _pair.Server.Store.QueryScalar("PRAGMA max_page_count = 1"); // The database cannot grow.
        _pair.ExpectsFaults = true;
        _pair.Client.Start();
        WaitForText("The game server's disk is full", screenshot: "10 full server");
        _pair.Server.Store.QueryScalar("PRAGMA max_page_count = 100000");
        GameDriver.TapWithoutWaiting("OK");
        WaitForTown();
    }

    [Fact]
    public void A_catalogue_that_cannot_be_saved_shows_a_message()
    {
        _pair.StartGame();
        var settings = _pair.GetService<ResourceCatalogSettings>();
        // A different hash makes the stored catalogue count as outdated, so the client has to save
        // a new one and meets the obstacle.
        SafeFile.Write(settings.LocalHashPath, "an older one");
        Directory.CreateDirectory(settings.LocalCatalogPath + ".new"); // A folder in the place of the new file.
        _pair.ExpectsFaults = true;
        _pair.RestartClient().Client.Start();
        WaitForText("Oh dear");
        Directory.Delete(settings.LocalCatalogPath + ".new");
        GameDriver.TapWithoutWaiting("OK");
        WaitForTown();
    }

    /// <summary>Folders in the place of the files prevent writing them.</summary>
    [Fact]
    public void Packs_that_cannot_be_recompressed_are_used_as_downloaded()
    {
        // The names come from the built content for the server, because the client has not
        // downloaded any packs yet.
        foreach (string pack in Directory.GetFiles(Path.Combine(BuiltContent.Folder, "server"), "*.bundle"))
            Directory.CreateDirectory(Path.Combine(Folders.Data, "bundles", Path.GetFileName(pack)));
        _pair.ExpectsFaults = true;
        _pair.Client.Start();
        WaitForTown();

        // Normally, the client deletes a downloaded pack after recompressing it.
        int errors = CountLogLines("Error on decompress bundle");
        string[] packsAsDownloaded = Directory.GetFiles(Path.Combine(Folders.Data, "bundles_temp"));
        // Without this, the next check would also pass with no errors and no packs.
        Assert.NotEqual(0, errors);
        // Each failed pack must still be there as downloaded, so the two numbers agree.
        Assert.Equal(errors, packsAsDownloaded.Length);
    }

    [Fact]
    public void A_damaged_pack_shows_a_message_and_is_downloaded_again()
    {
        _pair.StartGame();
        ContentSystem.CleanCache(); // Closes the file, as the end of the program would.
        string pack = Directory.GetFiles(Path.Combine(Folders.Data, "bundles"), "config*").Single();
        byte[] bytes = File.ReadAllBytes(pack);
        File.Delete(pack); // A link to a file that all tests share.
        // The file still exists but ends after 100 bytes, so it is damaged rather than missing.
        File.WriteAllBytes(pack, bytes[..100]);
        _pair.ExpectsFaults = true;
        _pair.Step().RestartClient().Client.Start();
        WaitForText("It will be downloaded again", screenshot: "8 damaged");
        GameDriver.TapWithoutWaiting("OK");
        WaitForTown();
    }

    [Fact]
    public void Missing_content_is_offered_for_download()
    {
        _pair.Client.Start();
        _pair
            .GetService<GameMessenger>()
            .Subscribe<TaskSignal>(signal =>
            {
                // The next task checks whether the content is complete.
                if (signal.TaskData is UpdateSoundVolumeTask)
                    ContentSystem.Provider.CleanCache(all: true);
            });
        // The content was deleted after its download but before the check for completeness, so the
        // client must offer to load it again.
        WaitForText("Download the rest of the game now?", screenshot: "9 more content");
        GameDriver.TapWithoutWaiting("Download");
        WaitForTown();
    }
}
