namespace Korvo.Bench;

using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;
using Korvo.Engine;

/// <summary>
/// Starts the real program and its server with a late saved game, and reports when each stage of the start is reached.
/// The times come from the program's log.
/// </summary>
static partial class StartBench
{
    const int StartCount = 5;
    static readonly TimeSpan StartTimeout = TimeSpan.FromMinutes(1);

    static readonly (string Line, string Name)[] Stages =
    [
        ("Game Loading: SubsystemRegistration", "the program runs"),
        ("Game Loading: AfterAssembliesLoaded", "OpenGL is ready"),
        ("Game Loading: AfterFirstPicture", "the window is open"),
        ("TaskCompleted WaitForLoginCompleteTask", "the account is known"),
        ("TaskCompleted DownloadConfigTask", "content, texts and tables are up to date"),
        ("RemoteSend login", "everything that needs no player is loaded"),
        ("TaskCompleted MetaServerInitTask", "signed in to the server"),
        ("TaskCompleted WaitingEvent", "the town's scenes are loaded"),
        ("TaskCompleted WaitUINodeTask", "the main screen is open"),
        ("TaskCompleted WaitingTask", "the last wait of the loading screen is over"),
        ("InitCompleted", "the loading screen is closed"),
    ];

    public static void Run()
    {
        string data = Directory.CreateTempSubdirectory("korvo-bench").FullName;
        try
        {
            // Only creates the saved game in this folder.
            new PlaySession("late") { IsDrawn = false, DataFolder = data }.Run(_ => { });

            // The first start records which code is needed, and the second is the first to compile it in advance.
            for (int i = 0; i < 2; i++)
                MeasureStart(data);
            var starts = Enumerable.Range(0, StartCount).Select(_ => MeasureStart(data)).ToList();
            double last = 0;
            for (int i = 0; i < Stages.Length; i++)
            {
                double time = starts.Select(times => times[i]).Order().ElementAt(StartCount / 2);
                Console.WriteLine($"  {Stages[i].Name, -44} {time, 6:0} ms  (+{time - last:0})");
                last = time;
            }
        }
        finally
        {
            Directory.Delete(data, true);
        }
    }

    /// <returns>Milliseconds from the launch to each stage.</returns>
    static double[] MeasureStart(string dataFolder)
    {
        string log = Path.Combine(dataFolder, "game.log");
        File.Delete(log);
        using var game = Process.Start(
            new ProcessStartInfo(
                SystemInfo.GetExecutablePath("korvo"),
                ["--data", dataFolder, "--content", BuiltContent.Folder]
            )
            {
                RedirectStandardError = true, // keeps the game's messages out of the report
            }
        );
        try
        {
            for (var time = Stopwatch.StartNew(); time.Elapsed < StartTimeout; Thread.Sleep(200))
            {
                string text = File.Exists(log) ? File.ReadAllText(log) : "";
                if (text.Contains(Stages[^1].Line))
                    return ParseStageTimes(text);
            }
            throw new TimeoutException("The game did not reach the town.");
        }
        finally
        {
            game.Kill(entireProcessTree: true);
            game.WaitForExit();
        }
    }

    static double[] ParseStageTimes(string log)
    {
        string[] lines = log.Split('\n');
        // The line of the first stage also says how many seconds have passed since the launch.
        double sinceLaunch = double.Parse(LaunchTimeRegex().Match(log).Groups[1].Value, CultureInfo.InvariantCulture);
        var launch = GetLogTime(Stages[0].Line) - TimeSpan.FromSeconds(sinceLaunch);
        return Array.ConvertAll(Stages, stage => (GetLogTime(stage.Line) - launch).TotalMilliseconds);

        TimeSpan GetLogTime(string message) =>
            TimeSpan.Parse(
                Array.Find(lines, line => line.Contains(message)).Split(' ')[0],
                CultureInfo.InvariantCulture
            );
    }

    [GeneratedRegex(@"Game Loading: \w+ \(([\d.]+)\)")]
    private static partial Regex LaunchTimeRegex();
}
