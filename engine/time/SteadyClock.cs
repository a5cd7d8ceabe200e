namespace Korvo.Engine;

using System.Diagnostics;
using System.Runtime.InteropServices;

/// <summary>Goes on while the machine sleeps, and does not leap when somebody sets its clock.</summary>
static class SteadyClock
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
