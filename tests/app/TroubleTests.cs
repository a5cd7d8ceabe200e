/*
 * Breaks the connection, the server's answers, the content or the disk at a chosen moment, and
 * checks that a text tells the player and that he gets back to where he can play. Each test has a
 * fresh Pair that is not playing yet, so a fault can be prepared before Client.Start or brought
 * about after Play. Step, Until and Await advance the pair; the shown texts, the current node and
 * the log then tell what has happened. BreakAt takes the server away when a named task begins, and
 * it stays away until the test sets IsAway back. A new Game.Project or a null node is the sign
 * that the client has begun anew.
 */
namespace Korvo.Tests.App;

using System.Runtime.CompilerServices;
using Korvo.Const;
using Korvo.Core;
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

/// <summary>
/// Whatever stands between the player and the town, he is told of it, and a button that he can reach leads on.
/// </summary>
[Collection(nameof(OneClient))]
public sealed class TroubleTests : IDisposable
{
    const string Reconnecting = "The connection was lost. Reconnecting…";

    readonly Pair _pair = new();

    /// <summary>
    /// Each access makes a new Driver over the same pair, so what has to last from one step to the
    /// next lives in the pair and not in the Driver.
    /// </summary>
    Driver Hand => new(_pair);

    public void Dispose() => _pair.Dispose();

    Driver Play(string savedGame)
    {
        SavedGame.Named(savedGame).Load(_pair).Play();
        return Hand.Rest();
    }

    void Await(string text, string picture = null)
    {
        // The text may be a part of a longer shown text, so callers pass only a telling fragment.
        // Newcomer.Answer runs before each look. After the match 40 more steps follow, so the taps
        // and pictures of the callers come that much later than the first sight of the text.
        _pair
            .Until(
                () =>
                {
                    Newcomer.Answer();
                    return Sight.Texts.Any(shown => shown.Contains(text));
                },
                text
            )
            .Step(40);
        if (picture != null)
            Hand.See("Trouble " + picture);
    }

    /// <summary>No further message box is answered on the way.</summary>
    void ReachTheTown()
    {
        bool isInTown = false;
        // Only a Started event raised from here on counts, so this has to be called before the
        // client arrives, directly after the tap or change that lets it go on.
        _pair.Client.Started += () => isInTown = true;
        _pair.Until(
            () =>
            {
                Newcomer.Answer();
                return isInTown;
            },
            "the town"
        );
    }

    /// <summary>
    /// The server goes away as soon as the client begins with a task of this name and, where that matters, first
    /// parameter.
    /// </summary>
    IDisposable BreakAt(string task) =>
        _pair
            .Get<GameMessenger>()
            .Subscribe<TaskSignal>(signal =>
                _pair.Server.IsAway |= $"{signal.TaskData.TaskName} {signal.TaskData.TaskParameters[0]}".StartsWith(
                    task
                )
            );

    /// <summary>
    /// Counts lines over the whole life of the log. A test therefore either compares with an
    /// earlier count or expects a total for everything since its beginning.
    /// </summary>
    int Logged(string text) => _pair.Log.Count(line => line.Contains(text));

    // ---- the server goes away ----

    [Fact]
    public void A_server_that_comes_back_is_joined_again_and_nothing_is_loaded_anew()
    {
        _pair.Play();
        // A restart would replace Game.Project. The same project, the same scene and an unchanged
        // number of download tasks together prove that only the connection was renewed.
        var services = Game.Project;
        var city = Scenes.Find("Scene_City");
        var downloads = Logged("TaskStarted|Download");
        _pair.Server.IsAway = true;
        Await(Reconnecting, "1 reconnecting");
        _pair.Step(20 * 50).Server.IsAway = false;
        _pair.UntilReconnected();

        Assert.Equal(services, Game.Project);
        Assert.Equal(city, Scenes.Find("Scene_City"));
        Assert.Equal(downloads, Logged("TaskStarted|Download"));
        Assert.Contains("Town hall", Sight.Texts);
        Assert.DoesNotContain(Reconnecting, Sight.Texts);
        Assert.Empty(SceneObject.FindAll<LoadingWindow>());
        // The server must have let go of the broken connection, too, and not just have gained a
        // second one.
        Assert.Single(_pair.Server.Connections);
    }

    [Fact]
    public void Who_waits_for_a_server_that_hangs_is_told_so()
    {
        static bool IsMarked() => Sight.Find("weak-signal").Length > 0;
        _pair.Play();
        _pair.Server.IsStuck = true;
        _pair.Until(IsMarked, "the mark");
        _pair.Server.IsStuck = false;
        // The mark has to go again as soon as the server answers; one that stays would be as wrong
        // as none.
        _pair.Until(() => !IsMarked(), "the answer");
    }

    /// <summary>Nor back into it later, where nothing could be tapped.</summary>
    [Fact]
    public void Escape_leads_nowhere_while_the_game_signs_in_again()
    {
        _pair.Play();
        Hand.Send("show_barracks_screen_node");
        // Read before the server goes away, to show below that the barracks really were open when
        // the connection broke.
        string before = Sight.Node;
        _pair.Server.IsAway = true;
        Await(Reconnecting);
        Hand.Back();
        Assert.Equal("BarracksScreenNode", before);
        Assert.Equal("ReconnectNode", Sight.Node);
        _pair.Server.IsAway = false;
        _pair.UntilReconnected();
        // One Escape leads from the barracks to the town. Had the node of the sign-in stayed on
        // the way back, this would end there instead.
        Hand.Back();
        Assert.Equal(Driver.Town, Sight.Node);
    }

    [Fact]
    public void Reconnects_leave_no_task_behind()
    {
        _pair.Play();
        // Only the tasks of the first reconnect are examined. Two more follow, so that a reference
        // which merely holds the latest reconnect no longer keeps them alive.
        var tasks = Reconnect();
        Reconnect();
        Reconnect();
        GC.Collect();
        // The target of a collected task is null and OfType drops it, so what remains are the
        // survivors, and a failure lists their names.
        Assert.Empty(tasks.Select(task => task.Target).OfType<BaseTask>().Select(task => task.TaskName));

        // In a stack frame of its own, no local or temporary reference to a task outlives the
        // call. Inlined into the test, one could keep a task alive through GC.Collect and make the
        // check fail for no reason.
        [MethodImpl(MethodImplOptions.NoInlining)]
        List<WeakReference> Reconnect()
        {
            var seen = new List<WeakReference>();
            using var listening = _pair
                .Get<GameMessenger>()
                .Subscribe<TaskSignal>(signal => seen.Add(new(signal.TaskData)));
            // Closes just the connection while the server stays reachable, so the client can join
            // again without any waiting for IsAway to change.
            _pair.Server.Connections.Single().Close();
            _pair.UntilReconnected();
            return seen;
        }
    }

    [Fact]
    public void A_program_that_was_held_up_for_long_begins_anew_at_once()
    {
        _pair.Play().StepClient(TimeSpan.FromMinutes(10));
        _pair.Get<TaskFactory>().Create<RestartTask>().Start();
        ReachTheTown();
    }

    [Fact]
    public void The_client_hears_no_key_while_it_is_taken_apart()
    {
        Hand.Rest().Send("show_settingsScreen_node").Rest();
        _pair.Get<TaskFactory>().Create<RestartTask>().Start();
        // The key falls between the start of the restart and the next step, so the client meets it
        // in the first frame of its dismantling. The log is searched from its beginning, which is
        // why no Back may be used earlier in this test.
        Device.PressKey(Key.Escape);
        _pair.Step();
        Assert.DoesNotContain(_pair.Log, line => line.Contains("BackButtonClick"));
    }

    /// <summary>
    /// Its windows go before the last of them has come, which is no reason to ask him whether he wants to leave.
    /// </summary>
    [Fact]
    public void Who_comes_back_to_the_town_is_asked_nothing_while_the_client_is_taken_apart()
    {
        Play("middle").GoHome().Tap("Storage").Touch("close");
        var before = Game.Project;
        _pair.Get<TaskFactory>().Create<RestartTask>().Start();
        // Waits for whichever comes first, the new project or a dialog. If the question does
        // appear, the wait ends at once and the next line fails, instead of the dialog vanishing
        // unseen with the old client.
        _pair.Until(() => Game.Project != before || DialogWindow.IsAnyShowed, "a new beginning");
        Assert.False(DialogWindow.IsAnyShowed);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_server_that_stays_away_ends_in_a_message_which_tries_on(bool isTapped)
    {
        _pair.Play().Server.IsAway = true;
        Await("The game server does not answer", "2 no server");
        // The 3000 steps pass with the message already on the screen, so the client has to keep
        // trying behind it.
        _pair.Step(60 * 50).Server.IsAway = false;
        if (isTapped)
            Hand.Touch("OK");
        bool isInTown = false;
        _pair.Client.Started += () => isInTown = true;
        // Unlike ReachTheTown, this wait does not call Newcomer.Answer, so nothing but the
        // optional tap above can help the client on.
        _pair.Until(() => isInTown, "the town, without another tap");
    }

    [Fact]
    public void A_server_that_goes_away_at_the_sign_in_is_waited_for()
    {
        _pair.Client.Start();
        // The using block ends the subscription once the message is there, but the server stays
        // away until the next line. No button is tapped afterwards: the client has to notice by
        // itself that the server is back.
        using (BreakAt(nameof(ReceiveAuthTokenTask)))
            Await("The game server does not answer");
        _pair.Server.IsAway = false;
        ReachTheTown();
    }

    [Fact]
    public void Who_was_cut_off_in_a_battle_comes_back_by_himself_when_the_server_does()
    {
        _pair.Play();
        Hand.StartBattle("camp_1_1").Pair.Server.IsAway = true;
        Await("The game goes on by itself", "2 lost in a battle");
        _pair.Step(60 * 50).Server.IsAway = false;
        // The null node marks the restart. Without waiting for it first, a screen of the old
        // session could satisfy the wait for the next one.
        Hand.Await(() => Sight.Node == null, "a new beginning")
            .Await(() => Sight.Node == "PreBattleScreen", "the way back into the battle");
    }

    [Theory]
    [InlineData(nameof(MetaServerInitTask))]
    [InlineData(nameof(GetPlayerStageTask))]
    [InlineData(nameof(WaitUINodeTask))]
    [InlineData(nameof(WaitingTask))]
    public void A_connection_that_breaks_during_the_start_ends_in_a_message(string step)
    {
        _pair.Client.Start();
        // Subscribed after Start but before the first step of the test, so the named task is still
        // to come. It must be disposed before IsAway is set back, because the next task of the
        // same name would take the server away again.
        var breaking = BreakAt(step);
        Await("The connection to the server was lost.");
        breaking.Dispose();
        _pair.Server.IsAway = false;
        Hand.Touch("OK");
        var before = Game.Project;
        // OK must lead to a complete restart here, not to a resumed start, and the new project
        // shows it.
        _pair.Until(() => Game.Project != before, "a new beginning");
        ReachTheTown();
    }

    /// <summary>
    /// The way there and the reconnect would hide the loading screen for each other, and show an empty town until the
    /// server is back.
    /// </summary>
    [Theory]
    [InlineData("WaitingEvent")]
    [InlineData("WaitUINodeTask")]
    [InlineData("LoadingWindowTask False")]
    public void A_connection_that_breaks_on_the_way_to_the_town_leaves_no_town_without_buttons(string step)
    {
        _pair.Play();
        // BreakAt compares the beginning of the task's name and first parameter.
        // "LoadingWindowTask False" therefore passes over a LoadingWindowTask whose parameter is
        // True, while "WaitUINodeTask" reacts to any parameter.
        var breaking = BreakAt(step);
        _pair.Get<SceneTransitorHelper>().TransitToCity(showFade: true, "TownScreenNode", null);
        Await(Reconnecting);
        breaking.Dispose();
        // Looks at each single frame, since a loading window that is missing for only a moment
        // would escape one check at the end. The message names the first frame that fails.
        for (int frame = 0; frame < 500; frame++)
        {
            _pair.Step();
            Assert.False(
                Sight.Node == "ReconnectNode" && SceneObject.FindAll<LoadingWindow>().Length == 0,
                $"frame {frame}"
            );
        }
        _pair.Server.IsAway = false;
        _pair.UntilReconnected();
        Assert.Contains("Town hall", Sight.Texts);
    }

    [Fact]
    public void New_levels_that_a_lost_connection_has_hidden_are_celebrated_again()
    {
        _pair.Play();
        _pair.Server.Game.Push(RemoteEventName.player_level_up, new PlayerLevelUpDto { Level = 7, Reward = [] });
        // Both levels are pushed before the first is shown, so the second has to wait in line
        // until "Go on" ends the celebration of the first.
        _pair.Server.Game.Push(RemoteEventName.player_level_up, new PlayerLevelUpDto { Level = 8, Reward = [] });
        for (int level = 7; level <= 8; level++)
        {
            // The level must be a text of its own: "7" is not found in "17". It has to appear, be
            // hidden by the reconnect and appear again before the tap; only then is level 8
            // expected.
            _pair.Until(() => Sight.Texts.Contains($"{level}"), "the news").Step(40);
            _pair.Server.Connections.Single().Close();
            _pair.UntilReconnected();
            _pair.Until(() => Sight.Texts.Contains($"{level}"), "the news again").Step(40);
            Hand.Touch("Go on");
        }
        _pair.Step(100);
        Assert.Equal(Driver.Town, Sight.Node);
    }

    [Fact]
    public void A_new_level_whose_news_another_screen_has_covered_is_celebrated_afterwards()
    {
        _pair.Play();
        _pair.Server.Game.Push(RemoteEventName.player_level_up, new PlayerLevelUpDto { Level = 7, Reward = [] });
        _pair.Until(() => Sight.Node == "PlayerLevelUpPopupNode", "the news");
        // The popup is covered without having been answered, so it must return when the spells
        // screen closes.
        Hand.Send(UIEvents.UIEventsName.SHOW_SPELLS_SCREEN_NODE).Back();
        _pair.Until(() => Sight.Node == "PlayerLevelUpPopupNode", "the news again").Step(40);
        Assert.Contains("7", Sight.Texts);
        Hand.Touch("Go on");
        _pair.Step(100);
        Assert.Equal(Driver.Town, Sight.Node);
    }

    [Fact]
    public void Rewards_that_a_lost_connection_has_hidden_are_shown_again()
    {
        _pair.Play();
        // Different counts tell the two rewards apart on the screen, so the loop below can check
        // that 11 comes first, survives the reconnect, and gives way to 12 only after Back.
        foreach (int count in (int[])[11, 12])
            _pair.Server.Game.Push(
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
            _pair.Until(() => Sight.Texts.Contains($"{count}"), $"reward {count}").Step(40);
            _pair.Server.IsAway = true;
            Await(Reconnecting);
            _pair.Step(200).Server.IsAway = false;
            _pair.UntilReconnected();
            _pair.Until(() => Sight.Texts.Contains($"{count}"), $"reward {count} again").Step(40);
            Hand.Back();
        }
    }

    /// <summary>The answer never comes, and a window lives on when it is closed.</summary>
    [Fact]
    public void What_was_asked_when_the_connection_broke_can_be_asked_again()
    {
        var game = Play("middle");
        var asked = new List<RemoteEventName>();
        _pair.Get<GameMessenger>().Subscribe<RequestToServerSignal>(signal => asked.Add(signal.RequestName));
        (RemoteEventName, string, string[])[] windows =
        [
            (RemoteEventName.player_try_delete_account, "AccountRemovePopupNode", ["Delete it"]),
            (RemoteEventName.rate_us, "RateUsPopupNode", ["Go on", "star-empty", "Answer"]),
            (RemoteEventName.replay_data, "ReplayListNode", ["Watch"]),
            (RemoteEventName.unit_unlock, "BarracksScreenNode", ["Invite"]),
            (RemoteEventName.unit_up, "CharacterLevelUpPopupNode", ["One level"]),
        ];
        // The last tap of each row sends the request and those before it lead there: for rate_us,
        // "Go on" and "star-empty" come first and "Answer" sends. The second round finds the
        // window after a request that was never answered, and a button still barred by that would
        // send nothing.
        foreach (var (request, window, taps) in windows)
            for (int time = 0; time < 2; time++)
            {
                Gallery.Open(game, window);
                foreach (string tap in taps[..^1])
                    game.Tap(tap);
                // Cleared directly before the last tap, so that a request from the way there or
                // from the first round cannot pass for the new one.
                asked.Clear();
                game.Touch(taps[^1]);
                Assert.Contains(request, asked);
                // Cut directly after the tap has been checked, so that the request is left open.
                _pair.Server.CutConnections();
                game.Settle();
            }
    }

    /// <summary>It begins when its screen has opened, and by then the connection may have gone.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(10)]
    public void A_search_for_an_opponent_that_was_lost_with_the_connection_does_not_bar_the_next(int frames)
    {
        var game = Play("late");
        Gallery.Open(game, "LadderScreenNode");
        // The cut comes 1 or 10 frames after the tap, to catch the search both just at its
        // beginning and a little later.
        game.Touch("pay").Pair.Step(frames).Server.CutConnections();
        Gallery.Open(game.Settle(), "LadderScreenNode");
        // A search that still counted as running would keep this one from starting, and then there
        // would be no "Cancel" to tap.
        game.Tap("pay").Tap("Cancel").GoHome();
    }

    [Theory]
    [InlineData("LoadingWindowTask True")]
    [InlineData("OpenSceneTask Scene_Battle")]
    [InlineData("WaitingForUnitsLoadTask")]
    public void A_connection_that_breaks_on_the_way_to_a_battle_ends_in_a_message(string step)
    {
        _pair.Play();
        // The parameter matters for the first two cases: "LoadingWindowTask True" ignores a
        // LoadingWindowTask with False, and only the opening of Scene_Battle counts, not that of
        // another scene.
        var breaking = BreakAt(step);
        Hand.Send("TryStartMission@camp_1_1");
        Await("The connection to the server was lost.");
        breaking.Dispose();
        _pair.Server.IsAway = false;
        Hand.Touch("OK");
        ReachTheTown();
    }

    /// <summary>Nothing else leads out of an arena whose server is silent.</summary>
    [Fact]
    public void A_lost_connection_is_told_again_after_a_message_that_has_taken_its_place()
    {
        const string lost = "The connection to the server was lost.";
        _pair.Play();
        Hand.StartBattle("camp_1_1").Pair.Server.IsAway = true;
        Await(lost);
        Error.ShowError("error_server");
        _pair.Step(2);
        // Proves that the other message has really taken the place. Otherwise the Await below
        // could be satisfied by the old text that had never gone.
        Assert.DoesNotContain(Sight.Texts, text => text.Contains(lost));
        Hand.Wait(0.5).Touch("OK");
        Await(lost);
        _pair.Server.IsAway = false;
        Hand.Touch("OK")
            .Await(() => Sight.Node == null, "a new beginning")
            .Await(() => Sight.Node == "PreBattleScreen", "the way back into the battle");
    }

    /// <summary>His work, his battle and the words that he has begun wait for him.</summary>
    [Fact]
    public void Who_looks_into_another_window_for_ten_minutes_finds_the_game_as_he_left_it()
    {
        _pair.Play();
        Hand.Send("show_barracks_screen_node");
        Device.Focus(false);
        // One step lets the client run without focus before the ten minutes pass.
        _pair.Step().Wait(TimeSpan.FromMinutes(10));
        Device.Focus(true);
        _pair.Step(200);
        Assert.Equal("BarracksScreenNode", Sight.Node);
        // Neither a restart nor a probe of the connection may be logged: being out of focus must
        // not be treated like the sleep in the next test.
        Assert.Equal(0, Logged("Try restart") + Logged("check connection success"));
    }

    [Theory]
    [InlineData(30, 0, 0)]
    [InlineData(30.5, 1, 0)]
    [InlineData(120, 0, 1)]
    public void After_a_sleep_the_connection_is_trusted_probed_or_renewed(double seconds, int probes, int reconnects)
    {
        _pair.Play();
        // The server's clock moves on by the same span as the sleep, so both sides agree on how
        // long it was. After 30 seconds nothing is done, 30.5 already cause one probe, and 120
        // lead straight to one reconnect without a probe.
        _pair.Server.Time.Advance(TimeSpan.FromSeconds(seconds));
        Device.Wake(TimeSpan.FromSeconds(seconds));
        _pair.Step(200);
        Assert.Equal(probes, Logged("check connection success"));
        Assert.Equal(reconnects, Logged("Fast reconnect successful"));
        Assert.DoesNotContain("Checking the connection", Sight.Texts);
    }

    [Fact]
    public void A_probe_that_is_refused_renews_the_connection()
    {
        // The probe asks the server for the time, so refusing that request once makes it fail. A
        // sleep of one minute is long enough to cause a probe.
        _pair.Play().Server.Game.RefuseNext(RemoteEventName.time, "error_server");
        Device.Wake(TimeSpan.FromMinutes(1));
        // Checked without a step after the wake, so the text has to be there at once.
        Assert.Contains("Checking the connection", Sight.Texts);
        _pair.UntilReconnected();
    }

    // ---- the server says no ----

    [Fact]
    public void Maintenance_is_announced_and_can_be_tried_again_until_it_is_over()
    {
        _pair.Play();
        var start = _pair.Server.Time.Now.AddSeconds(5);
        // Planned five seconds ahead, so the client is still playing when it is announced, and an
        // hour long, so both tries below meet it again.
        _pair.Server.Game.PlanMaintenance(start, start.AddHours(1));
        Await("Back soon", "3 maintenance");

        // Closing the notice by Escape is another try, too: it must not leave him on a screen without a button.
        foreach (var tryAgain in new Action[] { () => Device.PressKey(Key.Escape), () => Hand.Touch("Try again") })
        {
            // Noted anew for each try, because every try replaces the project. Only after the
            // change can "Back soon" come from the new client and not from the notice just closed.
            var before = Game.Project;
            tryAgain();
            _pair.Until(() => Game.Project != before, "another try");
            Await("Back soon");
        }

        // The end lies an hour and five seconds after the plan was made, so the hour is enough
        // only because the first seconds have already passed by now.
        _pair.Server.Time.Advance(TimeSpan.FromHours(1));
        Hand.Touch("Try again");
        ReachTheTown();
    }

    [Fact]
    public void An_offered_update_can_be_put_off()
    {
        _pair.Server.Game.Realm.VersionStatus = ClientVersionStatus.UpdateAvailable;
        _pair.Client.Start();
        Await("There is a new version", "4 update");
        Hand.Touch("Later");
        ReachTheTown();
    }

    [Fact]
    public void A_required_update_leads_to_the_new_version_or_out_of_the_game()
    {
        _pair.Server.Game.Realm.VersionStatus = ClientVersionStatus.UpdateRequired;
        _pair.Client.Start();
        Await("Please update the game", "5 required update");
        Device.PressKey(Key.Escape);
        _pair.Step(100);
        // Escape must open no way around the update: neither the choice to put it off nor the
        // login screen may be there.
        Assert.DoesNotContain("Later", Sight.Texts);
        Assert.Empty(SceneObject.FindAll<LoginScreenView>());

        // Has to exist before "Update" is tapped, as it collects the addresses that the client
        // opens. Single then also demands that the tap opened exactly one.
        using var browser = new Browser();
        Hand.Touch("Update");
        // Asks the server directly for the opened address, so a link that leads nowhere fails
        // here.
        Assert.Equal(200, _pair.Server.Game.Answer(new("GET", new(browser.Opened.Single()), null)).Status);
        Hand.Touch("Quit");
        Assert.True(Device.IsQuitting);
    }

    [Fact]
    public void A_version_that_is_shut_out_is_told_so()
    {
        _pair.Server.Game.Realm.VersionStatus = ClientVersionStatus.Disable;
        _pair.Client.Start();
        Await("This version of the game is too old.");
        // OK starts another try, so the status must be changed first; otherwise the same message
        // would come back.
        _pair.Server.Game.Realm.VersionStatus = ClientVersionStatus.Ok;
        Hand.Touch("OK");
        ReachTheTown();
    }

    [Theory]
    [InlineData("error_server", "The server has failed. Please try again.")]
    [InlineData("error_unheard_of", "error_unheard_of")]
    [InlineData("error_token_expired", null)]
    public void A_refused_sign_in_is_repeated_with_a_new_token(string error, string shown)
    {
        // Refuses one login only, so the repeated one succeeds. An unknown error is shown by its
        // bare code, and an expired token has null here because it is repeated without a message
        // or a tap.
        _pair.Server.Game.RefuseNext(RemoteEventName.login, error);
        _pair.Client.Start();
        if (shown != null)
        {
            Await(shown, "6 refused");
            Hand.Touch("OK");
        }
        ReachTheTown();
        // One token for the refused sign-in and one for its repetition. A count of 1 would mean
        // that the refused token was used again.
        Assert.Equal(2, Logged("Get token from server"));
    }

    // ---- the disk ----

    /// <summary>
    /// A file in the place of a folder keeps everything from being written there, as a full disk does.
    /// </summary>
    [Fact]
    public void A_download_that_finds_no_room_says_so_and_goes_on_when_there_is_some()
    {
        string blocker = Path.Combine(Folders.Data, "bundles_temp");
        File.WriteAllText(blocker, "");
        _pair.ExpectsFaults = true;
        _pair.Client.Start();
        Await("free space on your disk", "7 full disk");
        Assert.Contains(Sight.Texts, text => text.Contains("Can't download bundles by labels: Config"));
        // The way must be free before OK is tapped, since the download is tried again from there.
        File.Delete(blocker);
        Hand.Touch("OK");
        ReachTheTown();
    }

    [Fact]
    public void A_server_that_finds_no_room_says_so_at_the_sign_in()
    {
        // SQLite does not go below the present size and takes that as the limit instead, so the
        // next page that the database needs fails as on a full disk.
        _pair.Server.Store.Ask("PRAGMA max_page_count = 1"); // No more than it has.
        _pair.ExpectsFaults = true;
        _pair.Client.Start();
        Await("The game server's disk is full", "10 full server");
        _pair.Server.Store.Ask("PRAGMA max_page_count = 100000");
        Hand.Touch("OK");
        ReachTheTown();
    }

    [Fact]
    public void A_new_catalogue_that_finds_no_room_ends_in_a_message()
    {
        _pair.Play();
        var settings = _pair.Get<Korvo.Core.Content.ResourceCatalogSettings>();
        // A hash that no longer matches makes the client fetch the catalogue at its next start.
        // The folder created below occupies the path of the new file, so writing it fails.
        SafeFile.Write(settings.LocalHashPath, "an older one");
        Directory.CreateDirectory(settings.LocalCatalogPath + ".new");
        _pair.ExpectsFaults = true;
        _pair.Restart().Client.Start();
        Await("Oh dear");
        Directory.Delete(settings.LocalCatalogPath + ".new");
        Hand.Touch("OK");
        ReachTheTown();
    }

    [Fact]
    public void Packs_that_cannot_be_unpacked_for_want_of_room_are_read_as_they_came()
    {
        // A folder under the name of each pack stands where the unpacked file would go, so
        // unpacking fails for all of them while the download itself still works.
        foreach (string pack in Directory.GetFiles(Path.Combine(BuiltContent.Folder, "server"), "*.bundle"))
            Directory.CreateDirectory(Path.Combine(Folders.Data, "bundles", Path.GetFileName(pack)));
        _pair.ExpectsFaults = true;
        _pair.Client.Start();
        ReachTheTown();
        // Rules out that the comparison below holds only because both numbers are 0.
        Assert.NotEqual(0, Logged("Error on decompress bundle"));
        // Each failed pack must still lie in bundles_temp as it was downloaded, one file for each
        // logged error.
        Assert.Equal(
            Logged("Error on decompress bundle"),
            Directory.GetFiles(Path.Combine(Folders.Data, "bundles_temp")).Length
        );
    }

    [Fact]
    public void A_damaged_pack_ends_in_a_message_and_is_fetched_again()
    {
        _pair.Play();
        ContentSystem.CleanCache(); // Lets go of the open file, as the end of the program would.
        string pack = Directory.GetFiles(Path.Combine(Folders.Data, "bundles"), "config*").Single();
        byte[] bytes = File.ReadAllBytes(pack);
        File.Delete(pack);
        // Only the first 100 bytes are kept, so the pack is found at the next start but cannot be
        // read.
        File.WriteAllBytes(pack, bytes[..100]);
        _pair.ExpectsFaults = true;
        _pair.Step().Restart().Client.Start();
        Await("It will be downloaded again", "8 damaged");
        Hand.Touch("OK");
        ReachTheTown();
    }

    [Fact]
    public void Content_that_is_still_missing_is_offered()
    {
        _pair.Client.Start();
        _pair
            .Get<GameMessenger>()
            .Subscribe<TaskSignal>(signal =>
            {
                // Empties the cache in the middle of the start, when this task begins, so content
                // that was already fetched is missing again by the time the client looks for it.
                if (signal.TaskData is UpdateSoundVolumeTask)
                    ContentSystem.Provider.CleanCache(all: true);
            });
        Await("Download the rest of the game now?", "9 more content");
        Hand.Touch("Download");
        ReachTheTown();
    }
}
