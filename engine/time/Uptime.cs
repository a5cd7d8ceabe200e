namespace Korvo.Engine;

using System.Diagnostics;
using System.Runtime.InteropServices;

/// <summary>The time since the machine was started, its sleep included. Setting its clock does not change it.</summary>
static class Uptime
{
    // The platform's own timer does the same on Windows; elsewhere it sleeps with the machine.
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
