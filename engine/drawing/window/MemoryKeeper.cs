namespace Korvo.Engine;

using System.Diagnostics;
using System.Runtime.InteropServices;

/// <summary>
/// Gives back what the game does not need any more. Both heaps would go on growing for an hour: the runtime's because
/// it is collected as a whole only when it has grown by half, the C library's because what OpenGL in software takes and
/// leaves in each frame lies scattered.
/// </summary>
sealed class MemoryKeeper : IDisposable
{
    static readonly TimeSpan Minute = TimeSpan.FromMinutes(1);
    static readonly TimeSpan Short = TimeSpan.FromSeconds(2);
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(10);

    readonly Timer _collect = new(
        _ => GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false),
        null,
        Minute,
        Minute
    );
    readonly Timer _trim = KeepBetweenFrames() ? new(_ => malloc_trim(0), null, Moment, Moment) : null;
    long _packed;

    /// <summary>
    /// A collection beside the game leaves holes that fill only in part, and one that closes them takes a tenth of a
    /// second. So that happens when a place is ready, behind the loading screen: building it has left most of them.
    /// True if it took that time.
    /// </summary>
    public bool Pack()
    {
        if (!Device.StandsStill)
            return false;
        Device.StandsStill = false;
        if (Stopwatch.GetElapsedTime(_packed) < Short)
            return false; // the place that was ready a moment ago
        _packed = Stopwatch.GetTimestamp();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        return true;
    }

    /// <summary>
    /// The C library would hand back what a frame has taken at the end of each, and frames would take up to twice as
    /// long. Large pictures, which live longer, still go back at once: else they leave holes that nothing else fits
    /// into.
    /// </summary>
    static bool KeepBetweenFrames()
    {
        const int trimThreshold = -1;
        const int topPad = -2;
        const int mapThreshold = -3;
        if (!OperatingSystem.IsLinux())
            return false;
        try
        {
            mallopt(trimThreshold, 1 << 30);
            mallopt(topPad, 64 << 20);
            mallopt(mapThreshold, 1 << 20);
            return true;
        }
        catch (EntryPointNotFoundException) // another C library, with other habits
        {
            return false;
        }
    }

    [DllImport("libc")]
    static extern int mallopt(int what, int value);

    [DllImport("libc")]
    static extern int malloc_trim(nint pad);

    public void Dispose()
    {
        _collect.Dispose();
        _trim?.Dispose();
    }
}
