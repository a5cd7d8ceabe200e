namespace Korvo.Tests.Desktop;

using System.Diagnostics;

/// <summary>The real program on a screen of its own, played with a real pointer and keyboard.</summary>
public sealed class ClickTests : IDisposable
{
    const string Agree = "mousemove 640 580 click 1";
    const double Moment = 0.5;

    readonly string _folder = Directory.CreateTempSubdirectory("korvo-clicks-").FullName;
    readonly List<Process> _running = [];
    string _display;

    public void Dispose()
    {
        foreach (var process in Enumerable.Reverse(_running))
        {
            process.Kill(entireProcessTree: true);
            process.WaitForExit();
            process.Dispose();
        }
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void A_new_player_taps_his_way_to_the_storage_and_leaves_by_Escape()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "It needs an X server.");
        using var screen = new VirtualScreen(1280, 720);
        _display = screen.Display;
        var game = Start(
            Path.Combine(AppContext.BaseDirectory, "korvo"),
            "--content",
            BuiltContent.Folder,
            "--data",
            _folder,
            "--no-tutorial"
        );

        // These taps are far shorter than a frame, like those of a touch pad.
        Repeat(Agree, () => HasShown("LoginScreenView"), Moment);
        Repeat("mousemove 468 634 click 1", () => HasShown("DownloadInitialContentPopupView"), Moment);
        Repeat("mousemove 640 463 click 1", () => Log.Contains("InitCompleted"));
        Repeat("mousemove 640 660 click 1", () => HasShown("FullInventoryScreenView"), 4 * Moment);
        Repeat("key Escape", () => Log.Contains("ViewHided FullInventoryScreenView"));
        // The last press that no window used for itself asks whether to leave.
        Repeat(
            "key Escape",
            () => Log.Split("ViewHided FullInventoryScreenView")[1].Contains("BackButtonAnswer False")
        );
        Repeat("mousemove 760 445 click 1", () => game.HasExited);

        Assert.Equal(0, game.ExitCode);
        Assert.DoesNotContain("Exception", Log);
    }

    [Theory, InlineData("TERM"), InlineData("INT"), InlineData("HUP")]
    public void Ended_from_outside_it_leaves_as_if_its_window_were_closed(string signal)
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "It needs an X server.");
        using var screen = new VirtualScreen(1280, 720);
        _display = screen.Display;
        // Whoever runs the tests in the background or with nohup hands an ignored signal on to the game, which respects
        // that.
        var game = Start(
            "env",
            "--default-signal",
            Path.Combine(AppContext.BaseDirectory, "korvo"),
            "--content",
            BuiltContent.Folder,
            "--data",
            _folder
        );
        Repeat(Agree, () => HasShown("LoginScreenView"), Moment);

        Start("kill", $"-{signal}", $"{game.Id}").WaitForExit();
        Assert.True(game.WaitForExit(TimeSpan.FromMinutes(1)));
        Assert.Equal(0, game.ExitCode);
    }

    string Log => Path.Combine(_folder, "game.log") is var file && File.Exists(file) ? File.ReadAllText(file) : "";

    bool HasShown(string view) => Log.Contains($"ViewShowed {view}");

    /// <summary>A press may come before the game is ready for it.</summary>
    /// <param name="seconds">How long each gets to work. Few, only where a second one could not undo the first.</param>
    void Repeat(string actions, Func<bool> isDone, double seconds = 4)
    {
        for (var time = Stopwatch.StartNew(); !isDone(); )
        {
            Assert.True(
                time.Elapsed < TimeSpan.FromMinutes(2),
                $"\"{actions}\" led nowhere. The log ends: {Log[Math.Max(0, Log.Length - 1000)..]}"
            );
            Start("xdotool", actions.Split(' ')).WaitForExit();
            SpinWait.SpinUntil(
                () =>
                {
                    Thread.Sleep(100);
                    return isDone();
                },
                TimeSpan.FromSeconds(seconds)
            );
        }
    }

    Process Start(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program, arguments)
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        start.Environment["DISPLAY"] = _display;
        start.Environment["PULSE_SERVER"] = "/none";
        start.Environment["ALSA_CONFIG_PATH"] = start.Environment["PULSE_SERVER"];
        _running.Add(Process.Start(start));
        return _running[^1];
    }
}
