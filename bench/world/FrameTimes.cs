namespace Korvo.Bench;

using System.Diagnostics;
using System.Runtime.InteropServices;
using Korvo.Engine;

/// <summary>
/// The measured frames, in milliseconds of real time, of the main thread's processor time and of the whole process's.
/// On a busy machine, only the processor times are reliable.
/// </summary>
sealed record FrameTimes(double[] WallTimes, double[] MainThreadTimes, double[] ProcessTimes, long[] AllocatedBytes)
{
    /// <param name="firstAction">Runs at the start of the first frame, and is measured with it.</param>
    public static FrameTimes Measure(Game game, int frames, Action firstAction = null) =>
        Measure(() => game.Step(TimeSpan.FromSeconds(1 / 30.0)), frames, firstAction);

    /// <summary>Measures only the client. The server and background work run between its frames.</summary>
    public static FrameTimes Measure(ClientServerPair pair, int frames, Action firstAction = null) =>
        Measure(
            () => pair.StepClient(ClientServerPair.FrameTime),
            frames,
            firstAction,
            () => pair.StepServer(ClientServerPair.FrameTime)
        );

    /// <param name="firstAction">Runs in the first frame, and is measured with it.</param>
    /// <param name="betweenFrames">Runs before each frame, and is not measured.</param>
    public static FrameTimes Measure(
        Action runFrame,
        int frames,
        Action firstAction = null,
        Action betweenFrames = null
    )
    {
        var times = new FrameTimes(new double[frames], new double[frames], new double[frames], new long[frames]);
        for (int i = 0; i < frames; i++)
        {
            betweenFrames?.Invoke();
            var start = Stopwatch.GetTimestamp();
            var main = GetProcessorTime(ThreadClock);
            var all = GetProcessorTime(ProcessClock);
            var bytes = GC.GetAllocatedBytesForCurrentThread();
            if (i == 0)
                firstAction?.Invoke();
            runFrame();
            times.AllocatedBytes[i] = GC.GetAllocatedBytesForCurrentThread() - bytes;
            times.WallTimes[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            times.MainThreadTimes[i] = GetProcessorTime(ThreadClock) - main;
            times.ProcessTimes[i] = GetProcessorTime(ProcessClock) - all;
        }
        return times;
    }

    public static double GetMedian(double[] times) => times.Order().ElementAt(times.Length / 2);

    public string MedianSummary =>
        $"median {GetMedian(WallTimes), 5:0.0} ms, main thread {GetMedian(MainThreadTimes), 5:0.0}, all processors {GetMedian(ProcessTimes), 5:0.0}; "
        + $"{AllocatedBytes.Skip(AllocatedBytes.Length / 2).Count(b => b > 0)} of the last {AllocatedBytes.Length - AllocatedBytes.Length / 2} frames allocate";

    public string MaxSummary =>
        $"longest {WallTimes.Max(), 5:0.0} ms, main thread {MainThreadTimes.Max(), 5:0.0}, all processors {ProcessTimes.Max(), 5:0.0}; {AllocatedBytes.Sum() / 1024} KB in total";

    const int ProcessClock = 2;
    const int ThreadClock = 3;

    /// <summary>In milliseconds.</summary>
    static unsafe double GetProcessorTime(int clock)
    {
        long* time = stackalloc long[2];
        clock_gettime(clock, time);
        return time[0] * 1e3 + time[1] / 1e6;
    }

    [DllImport("libc")]
    static extern unsafe int clock_gettime(int clock, long* time);
}
