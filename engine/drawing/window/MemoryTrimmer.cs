namespace Korvo.Engine;

using System.Diagnostics;
using System.Runtime.InteropServices;

/// <summary>
/// Returns unused memory to the system. Otherwise memory use would grow for an hour: .NET only collects its whole heap
/// after that has grown by half, and software OpenGL fragments the heap of the C library in each frame.
/// </summary>
sealed class MemoryTrimmer : IDisposable
{
    static readonly TimeSpan CollectionInterval = TimeSpan.FromMinutes(1);
    static readonly TimeSpan MinCompactionInterval = TimeSpan.FromSeconds(2);
    static readonly TimeSpan TrimInterval = TimeSpan.FromSeconds(10);

    readonly Timer _collect = new(
        _ => GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false),
        null,
        CollectionInterval,
        CollectionInterval
    );
    readonly Timer _trim = ConfigureAllocator() ? new(_ => malloc_trim(0), null, TrimInterval, TrimInterval) : null;
    long _lastCompaction;

    /// <summary>
    /// Compacts the heap when loading has finished but the loading screen is still visible, because this takes a tenth
    /// of a second. Collections in the background leave gaps that are only partly reused, and most of them come from
    /// loading. Returns true if the heap was compacted.
    /// </summary>
    public bool CompactIfAllowed()
    {
        if (!Device.IsIdle)
            return false;
        Device.IsIdle = false; // Once is enough until the game sets it again.

        bool wasCompactedRecently = Stopwatch.GetElapsedTime(_lastCompaction) < MinCompactionInterval;
        if (wasCompactedRecently)
            return false;

        _lastCompaction = Stopwatch.GetTimestamp();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        return true;
    }

    /// <summary>
    /// Lets the C library keep freed memory from one frame to the next. Otherwise it returns the memory after each
    /// frame, which makes frames take up to twice as long. Large images, which live longer, are still returned at once,
    /// because nothing else would fit into their gaps.
    /// </summary>
    static bool ConfigureAllocator()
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
        catch (EntryPointNotFoundException) // Another C library without these settings.
        {
            return false;
        }
    }

    [DllImport("libc")]
    static extern int mallopt(int parameter, int value);

    [DllImport("libc")]
    static extern int malloc_trim(nint pad);

    public void Dispose()
    {
        _collect.Dispose();
        _trim?.Dispose();
    }
}
