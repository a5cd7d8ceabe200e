namespace Korvo.Tests.App;

using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Remote;
using Korvo.Tasks;
using Korvo.UI;
using Korvo.UI.Screens;

/// <summary>The start of the game, from an empty folder to the town, and again after failures.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class StartTests : IDisposable
{
    readonly ClientServerPair _pair = new();

    public void Dispose() => _pair.Dispose();

    /// <summary>Confirms all windows of the start, but no message box, until the condition is met.</summary>
    internal static ClientServerPair ConfirmWindowsUntil(
        ClientServerPair pair,
        Func<bool> condition,
        string description
    ) =>
        pair.WaitUntil(
            () =>
            {
                NewGuestAutomation.ConfirmWindows();
                return condition();
            },
            description
        );

    [Fact]
    public void A_new_player_reaches_the_town_through_terms_sign_in_and_download()
    {
        _pair.Client.Start();
        _pair.WaitUntil(() => SceneObject.FindActiveComponents<LoadingWindow>().Length > 0, "the loading screen");
        new Driver(_pair).CheckScreen("Start 1 loading");
        WaitForView<GdprPopupView>("Start 2 terms").TapWithoutWaiting("I agree");
        WaitForView<SocialWidget>("Start 3 sign-in").TapWithoutWaiting("Play as a guest");
        WaitForView<DownloadInitialContentPopupView>("Start 4 download").TapWithoutWaiting("Download");
        _pair.WaitForTown();
        new Driver(_pair).CheckScreen("Start 5 town");
    }

    [Fact]
    public void From_the_second_start_on_the_game_asks_nothing()
    {
        _pair.Client.Start();
        WaitForView<GdprPopupView>("the terms").TapWithoutWaiting("I agree");
        WaitForView<SocialWidget>("the sign-in").TapWithoutWaiting("Play as a guest");
        WaitForView<DownloadInitialContentPopupView>("the download").TapWithoutWaiting("Download");
        _pair.WaitForTown();

        _pair.RestartClient();
        bool isInTown = false;
        _pair.Client.Started += () => isInTown = true;

        // Nobody confirms any window this time.
        _pair.Client.Start();
        _pair.WaitUntil(() => isInTown, "the town");
    }

    void WaitForEndOfStart() =>
        ConfirmWindowsUntil(_pair, () => _pair.Log.Any(line => line.Contains("InitCompleted")), "the town");

    [Fact]
    public void The_start_and_the_end_of_every_startup_task_are_logged()
    {
        var started = new List<string>();
        var completed = new List<string>();
        _pair.Client.Start();
        _pair
            .GetService<GameMessenger>()
            .Subscribe<TaskSignal>(signal =>
                (signal.TaskData.IsStarted ? started : completed).Add(signal.TaskData.TaskName)
            );
        WaitForEndOfStart();
        Assert.Equal(started.Order(), completed.Order());

        // 72 tasks until the sign-in, 4 for services and 9 in the town. Loading the town takes some more. The range also
        // has room for new tasks.
        Assert.InRange(completed.Count, 72 + 4 + 9, 120);

        string[] FindLogged(string pattern) =>
            [.. _pair.Log.Select(line => Regex.Match(line, pattern).Groups[1].Value).Where(name => name != "")];
        Assert.Equal(started, FindLogged(@"TaskStarted\|(\w+);"));
        Assert.Equal(completed, FindLogged(@"TaskCompleted\|(\w+);\d+;")); // With the time that each has taken.
    }

    [Fact]
    public void The_progress_bar_never_jumps_or_moves_back_during_the_start()
    {
        var bar = new List<float>();
        _pair.FrameCompleted += () =>
        {
            if (_pair.GetService<ProgressProvider>().GetProgress(ProgressType.Loading, "") is { } shown)
                bar.Add(shown);
        };
        _pair.Client.Start();
        WaitForEndOfStart();

        for (int i = 1; i < bar.Count; i++)
            Assert.InRange(bar[i] - bar[i - 1], 0, 0.05);
        Assert.InRange(bar[^1], 0.97, 1);
    }

    [Fact]
    public void The_town_music_plays_even_after_a_restart()
    {
        const string town = "city-air city-music farm forge mine sawmill townhall";
        _pair.StartGame();
        Assert.Equal(town, GetPlayingSounds());

        var before = Game.GlobalContainer;
        _pair.GetService<TaskFactory>().Create<RestartTask>().Start();
        _pair.WaitUntil(() => Game.GlobalContainer != before, "the restart").WaitForTown();
        Assert.Equal(town, GetPlayingSounds());

        static string GetPlayingSounds() =>
            string.Join(
                ' ',
                Mixer.GetSoundsInBank("bank:/City_Music").Where(x => !x.IsStopped).Select(x => x.Event.Name).Order()
            );
    }

    [Fact]
    public void Quitting_before_the_download_does_not_repeat_the_sign_in()
    {
        _pair.Client.Start();
        WaitForView<GdprPopupView>("the terms").TapWithoutWaiting("I agree");
        WaitForView<SocialWidget>("the sign-in").TapWithoutWaiting("Play as a guest");
        WaitForView<DownloadInitialContentPopupView>("the download");

        // The local server ends together with the game.
        _pair.Server.Restart();
        _pair.RestartClient();
        bool hasStarted = false;
        _pair.Client.Started += () => hasStarted = true;
        _pair.FrameCompleted += () => Assert.Empty(Screen.FindObjects("Play as a guest"));

        _pair.Client.Start();
        ConfirmWindowsUntil(_pair, () => hasStarted, "the end of the start");
    }

    [Fact]
    public void After_a_failed_first_sign_in_the_player_is_not_asked_about_another_town()
    {
        _pair.Client.Start();
        WaitForView<GdprPopupView>("the terms").TapWithoutWaiting("I agree");

        // As after a failed sign-in, because the client stores the method before it connects.
        Prefs.Set(PlayerPrefsConst.LAST_AUTH_METHOD, "DEVICE");
        WaitForView<SocialWidget>("the sign-in").TapWithoutWaiting("Play as a guest");

        // The question would open instead of this popup.
        WaitForView<DownloadInitialContentPopupView>("the download");
    }

    Driver WaitForView<T>(string picture)
        where T : class =>
        new Driver(
            _pair.WaitUntil(() => SceneObject.FindActiveComponents<T>().Length > 0, picture).Step(30)
        ).CheckScreen(picture);

    [Fact]
    public void Server_replies_from_before_a_restart_are_ignored()
    {
        _pair.Client.Start();
        ConfirmWindowsUntil(
            _pair,
            () => _pair.Log.Exists(line => line.Contains("CheckServerStatus path")),
            "the request to the server"
        );

        // The reply arrives in the next frame. If the client did not ignore it, an error would fail this test, because the
        // services that expect it are gone.
        _pair.RestartClient().StartGame();
    }

    /// <summary>Fails all jobs that return this type, as if a part of the program were missing.</summary>
    sealed class FailingWorker(string returnedType) : IWorkQueue
    {
        readonly IWorkQueue _real = AsyncServices.Worker;

        public void Enqueue<T>(Func<T> work, Action<T, Exception> done) =>
            _real.Enqueue(
                $"{typeof(T)}".Contains(returnedType) ? () => throw new FileNotFoundException("missing") : work,
                done
            );

        public void RunCallbacks() => _real.RunCallbacks();

        public void Dispose() { }
    }

    [Theory]
    [InlineData("System.String[]", true)] // The texts.
    [InlineData(nameof(ConfigJson), true)] // The downloaded configuration. The server sends it again at the sign-in.
    [InlineData(nameof(PlayerDTO), false)]
    [InlineData(nameof(QuestListDto), false)]
    [InlineData(nameof(InitialGameSceneDTO), false)]
    [InlineData(nameof(RemoteModel), false)]
    public void After_a_failed_background_job_the_game_starts_or_shows_a_message(
        string typeReturnedByJob,
        bool canBePlayed
    )
    {
        _pair.ExpectsFaults = true;
        AsyncServices.Worker = new FailingWorker(typeReturnedByJob);
        bool isInTown = false;
        _pair.Client.Started += () => isInTown = true;
        _pair.Client.Start();

        // A reply that was lost is reported only after a minute.
        for (int frame = 0; frame < 5000 && !isInTown && !DialogWindow.IsAnyShowed; frame++)
        {
            NewGuestAutomation.ConfirmWindows(); // The terms and the like, but no message.
            _pair.Step();
        }
        Assert.True(isInTown || DialogWindow.IsAnyShowed, "The startup is stuck.");
        Assert.Equal(canBePlayed, isInTown);
        if (!canBePlayed)
            new Driver(_pair.Step(30)).ExpectVisible("Oh dear").CheckScreen("Start cannot end");
    }

    [Trait("Takes", "long")]
    [Fact]
    public void After_a_failure_in_any_step_the_client_restarts_without_a_memory_leak()
    {
        string state = DescribeState(_pair.StartGame());
        var containersAndMessengers = new List<WeakReference>();
        int step = 0;
        while (RestartAndTryToFailIn(step, containersAndMessengers))
        {
            Assert.Equal(state, DescribeState(_pair));
            step++;
        }
        // The last restart had no more steps that could fail.
        Assert.True(step > 90, $"The startup has only {step} steps.");
        Assert.Equal(step, _pair.Log.Count(line => line.Contains("InitError")));

        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        // Any subscription, update or job that is left would keep its services alive, and most services use a
        // messenger.
        object[] ofRunningClient =
        [
            Game.GlobalContainer,
            _pair.GetService<GameMessenger>(),
            _pair.GetService<UIMessenger>(),
        ];
        var stillInMemory = containersAndMessengers.Select(service => service.Target).OfType<object>();
        Assert.Equal(ofRunningClient, stillInMemory);
    }

    static string DescribeState(ClientServerPair pair) =>
        $"{pair.Server.Connections.Count} sockets; "
        + string.Join(
            "; ",
            Scenes.All.Select(scene => $"{scene.Name}: {string.Join(' ', scene.Roots.Select(root => root.Name))}")
        );

    /// <summary>Restarts the client, and lets one of its tasks fail. False if the start has fewer tasks.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    bool RestartAndTryToFailIn(int step, List<WeakReference> containersAndMessengers)
    {
        var before = Game.GlobalContainer;
        _pair.GetService<TaskFactory>().Create<RestartTask>().Start();
        _pair.WaitUntil(() => Game.GlobalContainer != before, "the restart");
        containersAndMessengers.AddRange(
            new(Game.GlobalContainer),
            new(_pair.GetService<GameMessenger>()),
            new(_pair.GetService<UIMessenger>())
        );

        bool hasFailed = false;
        _pair
            .GetService<GameMessenger>()
            .Subscribe<TaskSignal>(signal =>
            {
                // The chat loads its configuration in parallel. If that fails, only the chat is closed.
                if (!signal.TaskData.IsStarted || signal.TaskData is LoadChatChannelConfigTask || step-- != 0)
                    return;
                hasFailed = true;
                signal.TaskData.TaskError("broken on purpose", false);
            });
        _pair.WaitForTown();
        return hasFailed;
    }
}
