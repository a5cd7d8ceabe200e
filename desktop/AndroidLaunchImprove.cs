namespace Korvo.Desktop;

using System.Diagnostics;
using System.Globalization;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Tells how long the program needs before the client's own steps begin, which note their times themselves.
/// </summary>
static class AndroidLaunchImprove
{
    static readonly DateTimeOffset Launch = Process.GetCurrentProcess().StartTime;

    public static void Reached(string moment) =>
        EngineConsole.Write(
            string.Create(
                CultureInfo.InvariantCulture,
                $"Game Loading: {moment} ({(Clock.Source.GetUtcNow() - Launch).TotalSeconds:0.000})"
            )
        );
}
