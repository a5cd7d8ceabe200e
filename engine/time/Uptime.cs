namespace Korvo.Engine;

using System.Diagnostics;
using System.Runtime.InteropServices;

/// <summary>The time since the computer was started, including sleep. Changing the date does not affect it.</summary>
static class Uptime
{
    // The system clock that also runs during sleep. Not needed on Windows, where Stopwatch includes sleep.
    static readonly int? Id =
        OperatingSystem.IsLinux() ? 7
        : OperatingSystem.IsMacOS() ? 6
        : null;

    public static TimeSpan Now =>
        Id is { } clock && clock_gettime(clock, out var time) == 0
            ? new(time.Seconds * TimeSpan.TicksPerSecond + time.Nanoseconds / TimeSpan.NanosecondsPerTick)
            : Stopwatch.GetElapsedTime(0);

    [DllImport("libc")]
    static extern int clock_gettime(int clock, out Moment time);

    struct Moment
    {
        public nint Seconds;
        public nint Nanoseconds;
    }
}
