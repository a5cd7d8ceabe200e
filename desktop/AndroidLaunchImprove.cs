namespace Korvo.Desktop;

using System.Diagnostics;
using System.Globalization;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>Logs how long the first steps of the program take. The client logs its own steps itself.</summary>
static class AndroidLaunchImprove
{
    static readonly DateTimeOffset Launch = Process.GetCurrentProcess().StartTime;

    public static void LogStage(string stage) =>
        EngineConsole.Write(
            string.Create(
                CultureInfo.InvariantCulture,
                $"Game Loading: {stage} ({(Clock.WallClock.GetUtcNow() - Launch).TotalSeconds:0.000})"
            )
        );
}
