namespace Korvo.Tests.App;

using System.Runtime.CompilerServices;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Tasks;
using Korvo.UI;
using Korvo.UI.Screens;

/// <summary>The way from an empty folder to the town, and the ways back to it when something fails.</summary>
[Collection(nameof(OneClient))]
public sealed class StartTests : IDisposable
{
    readonly Pair _pair = new();

    public void Dispose() => _pair.Dispose();

    [Fact]
    public void A_new_player_is_led_into_the_town()
    {
        _pair.Client.Start();
        _pair.Until(() => SceneObject.FindAll<LoadingWindow>().Length > 0, "the loading screen").See("Start 1 loading");
        Await<GdprPopupView>("Start 2 terms").OkButton();
        Await<SocialWidget>("Start 3 sign-in").PlayAsGuest();
        Await<DownloadInitialContentPopupView>("Start 4 download").StartDownload();
        _pair.UntilInTown().See("Start 5 town");

        // The next time nothing is asked.
        _pair.Restart();
        _pair.Client.Start();
        bool isInTown = false;
        _pair.Client.Started += () => isInTown = true;
        _pair.Until(() => isInTown, "the town");
    }

    [Fact]
    public void The_town_has_its_music_also_after_a_restart()
    {
        _pair.Play();
        Assert.Equal("city-music", Heard());
        _pair.Get<TaskFactory>().Create<RestartTask>().Start();
        _pair.Step(5).UntilInTown();
        Assert.Equal("city-music", Heard());

        static string Heard() => string.Join(' ', Mixer.SoundsIn("bank:/City_Music").Where(x => !x.IsStopped).Select(x => x.Event.Name));
    }

    T Await<T>(string picture) where T : class
    {
        _pair.Until(() => SceneObject.FindAll<T>().Length > 0, picture).Step(30).See(picture);
        return SceneObject.FindAll<T>()[0];
    }

    [Fact]
    public void Whichever_step_fails_the_client_begins_anew_and_reaches_the_town()
    {
        _pair.Play();
        var lives = new List<WeakReference>();
        int step = 0;
        while (PlayWithFailure(step, lives)) step++;
        Assert.True(step > 90, $"The start has only {step} steps.");

        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.Equal(1, lives.Count(life => life.IsAlive));
        Assert.Single(_pair.Server.Connections);
    }

    /// <summary>False when the start has fewer steps.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    bool PlayWithFailure(int step, List<WeakReference> lives)
    {
        var before = Game.Project;
        _pair.Get<TaskFactory>().Create<RestartTask>().Start();
        _pair.Until(() => Game.Project != before, "a new beginning");
        lives.Add(new(Game.Project));

        bool hasFailed = false;
        _pair.Get<GameMessenger>().Subscribe<TaskSignal>(signal =>
        {
            if (!signal.TaskData.IsStarted || step-- != 0) return;
            hasFailed = true;
            signal.TaskData.TaskError("broken on purpose", false);
        });
        _pair.UntilInTown();
        return hasFailed;
    }
}
