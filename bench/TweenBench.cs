/*
 * Creates 1,000 endless tweens on the shared Clock and advances it by 2,000 frames of a sixtieth
 * of a second. Each of the 250 rounds adds four: two that run alone and two in a sequence. Clock
 * is reset before and after, so that the measurement starts clean and leaves nothing for the next
 * one.
 */
namespace Korvo.Bench;

using System.Diagnostics;
using System.Numerics;
using Korvo.Engine;

/// <summary>Measures what 1,000 running tweens cost in each frame.</summary>
public static class TweenBench
{
    public static void Run()
    {
        Clock.Reset();
        var places = new Vector3[1000];
        var colors = new Color[1000];
        for (int i = 0; i < 250; i++)
        {
            // The lambdas run long after the loop. Capturing i itself would make them all use its
            // final value, 250.
            int n = i;
            Tween.To(() => places[n], v => places[n] = v, new Vector3(n), 1 + n * 0.01f, Ease.OutBack).Loop(yoyo: true);
            Tween.To(() => colors[n], c => colors[n] = c, Color.White, 1, Ease.InOutSine).Loop();
            new Sequence()
                .Append(Tween.To(() => places[n + 500].X, x => places[n + 500].X = x, 1, 0.5f))
                .Append(Tween.RotateTo(() => places[n + 750], v => places[n + 750] = v, new Vector3(0, 0, 350), 0.5f))
                .Loop();
        }

        var frames = new double[2000];
        long bytes = 0;
        for (int i = 0; i < frames.Length; i++)
        {
            // Allocations are counted only from frame 1000 on, without those of the start, while
            // the median time covers all frames.
            if (i == frames.Length / 2)
                bytes = GC.GetAllocatedBytesForCurrentThread();
            Clock.BeginFrame(TimeSpan.FromSeconds(1 / 60.0));
            long before = Stopwatch.GetTimestamp();
            Clock.RunTimersAndTweens();
            frames[i] = Stopwatch.GetElapsedTime(before).TotalMicroseconds;
        }
        // Read before sorting and printing, whose allocations would otherwise be included.
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        Array.Sort(frames);
        Console.WriteLine(
            $"  1,000 tweens, half of them in sequences: {frames[frames.Length / 2]:0} µs a frame, {bytes} bytes allocated in {frames.Length / 2} frames"
        );
        Clock.Reset();
    }
}
