namespace Korvo.Tests.Desktop;

using System.Diagnostics;

/// <summary>Runs programs on their own screen, and plays them with a real pointer and keyboard.</summary>
public abstract class DesktopFixture(string folder = "korvo-clicks-") : IDisposable
{
    protected const double ShortWait = 0.5;

    readonly List<Process> _running = [];

    /// <summary>The folder for the game's files.</summary>
    protected string Folder { get; } = Directory.CreateTempSubdirectory(folder).FullName;
    protected string Display { get; set; }

    public virtual void Dispose()
    {
        foreach (var process in Enumerable.Reverse(_running))
        {
            process.Kill(entireProcessTree: true);
            process.WaitForExit();
            process.Dispose();
        }
        Directory.Delete(Folder, true);
    }

    protected string Log => ReadLog("game.log");

    string ReadLog(string log) =>
        Path.Combine(Folder, log) is var file && File.Exists(file) ? File.ReadAllText(file) : "";

    protected bool HasShownView(string view) => Log.Contains($"ViewShowed {view}");

    /// <summary>Repeats the actions until the condition is met, as the game may not be ready for them yet.</summary>
    /// <param name="seconds">How long to wait after each try. Only short if a second try cannot undo the first.</param>
    protected void RepeatUntil(string actions, Func<bool> isDone, double seconds = 4)
    {
        for (var time = Stopwatch.StartNew(); !isDone(); )
        {
            Assert.True(
                time.Elapsed < TimeSpan.FromMinutes(2),
                $"\"{actions}\" had no effect. The server's log: {ReadLog("server.log")}\nThe end of the game's log: {Log[Math.Max(0, Log.Length - 1000)..]}"
            );
            StartProcess("xdotool", actions.Split(' ')).WaitForExit();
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

    protected Process StartProcess(string program, params string[] arguments)
    {
        var start = new ProcessStartInfo(program, arguments)
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        start.Environment["DISPLAY"] = Display;
        start.Environment["PULSE_SERVER"] = "/none";
        start.Environment["ALSA_CONFIG_PATH"] = start.Environment["PULSE_SERVER"];
        _running.Add(Process.Start(start));
        return _running[^1];
    }
}
