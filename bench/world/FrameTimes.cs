namespace Korvo.Bench;

using System.Diagnostics;
using System.Runtime.InteropServices;
using Korvo.Engine;

/// <summary>
/// The measured frames, in milliseconds of real time, of the main thread's processor time and of the whole process's.
/// On a busy machine, only the processor times are reliable.
/// </summary>
sealed record FrameTimes(double[] Clock, double[] Main, double[] All, long[] Bytes)
{
    /// <param name="firstAction">Runs at the start of the first frame, and is measured with it.</param>
    public static FrameTimes Of(Game game, int frames, Action first = null) =>
        Of(() => game.Step(TimeSpan.FromSeconds(1 / 30.0)), frames, first);

    /// <summary>Measures only the client. The server and background work run between its frames.</summary>
    public static FrameTimes Of(ClientServerPair pair, int frames, Action first = null) =>
        Of(
            () => pair.StepClient(ClientServerPair.FrameTime),
            frames,
            first,
            () => pair.StepServer(ClientServerPair.FrameTime)
        );

    /// <param name="betweenFrames">Runs before each frame, and is not measured.</param>
    public static FrameTimes Of(Action turnFrame, int frames, Action first = null, Action between = null)
    {
        var times = new FrameTimes(new double[frames], new double[frames], new double[frames], new long[frames]);
        for (int i = 0; i < frames; i++)
        {
            between?.Invoke();
            var start = Stopwatch.GetTimestamp();
            var main = Used(ThisThread);
            var all = Used(ThisProcess);
            var bytes = GC.GetAllocatedBytesForCurrentThread();
            if (i == 0)
                first?.Invoke();
            turnFrame();
            times.Bytes[i] = GC.GetAllocatedBytesForCurrentThread() - bytes;
            times.Clock[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            times.Main[i] = Used(ThisThread) - main;
            times.All[i] = Used(ThisProcess) - all;
        }
        return times;
    }

    public static double Median(double[] times) => times.Order().ElementAt(times.Length / 2);

    public string Usual =>
        $"median {Median(Clock), 5:0.0} ms, main thread {Median(Main), 5:0.0}, all processors {Median(All), 5:0.0}; "
        + $"{Bytes.Skip(Bytes.Length / 2).Count(b => b > 0)} of the last {Bytes.Length - Bytes.Length / 2} frames allocate";

    public string Longest =>
        $"longest {Clock.Max(), 5:0.0} ms, main thread {Main.Max(), 5:0.0}, all processors {All.Max(), 5:0.0}; {Bytes.Sum() / 1024} KB in all";

    const int ThisProcess = 2;
    const int ThisThread = 3;

    static unsafe double Used(int whose)
    {
        long* time = stackalloc long[2];
        clock_gettime(whose, time);
        return time[0] * 1e3 + time[1] / 1e6;
    }

    [DllImport("libc")]
    static extern unsafe int clock_gettime(int clock, long* time);
}
