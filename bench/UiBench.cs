/*
 * Steps a real game window and prints the processor time and allocated bytes of an average frame.
 * Run measures the empty window first, then adds a canvas with 60 slots and measures it under
 * three kinds of change. The order matters, because each case uses what the earlier ones left in
 * the window. MeasureFrames runs a case, and GetThreadTime supplies its clock.
 */
namespace Korvo.Bench;

using System.Runtime.InteropServices;
using Korvo.Engine;

/// <summary>
/// Measures the main thread's time for a frame of the interface: unchanged, with three changed texts, and completely
/// redrawn.
/// </summary>
public static class UiBench
{
    const int WarmUpFrames = 30;
    const int Frames = 200;

    public static void Run()
    {
        UiTheme.Load();
        using (var window = new Window("bench"))
        using (var game = new Game(window))
        {
            MeasureFrames(game, "empty window", _ => { });
            var canvas = new SceneObject("canvas", parent: null, isUi: true);
            canvas.AddComponent<Canvas>();
            canvas.AddPanel<Box>(0, 0, 1770, 960).Style = UiTheme.FindStyle("window");
            var labels = new List<Label>();
            for (int i = 0; i < 60; i++)
            {
                // Centers ten columns and six rows on the canvas: x goes from -742.5 to 742.5 and
                // y from 362.5 to -362.5. The division i / 10 must stay an integer one to give the
                // row.
                float x = (i % 10 - 4.5f) * 165;
                float y = (2.5f - i / 10) * 145;
                var slot = canvas.AddPanel<Box>(x, y, 130, 130);
                slot.Style = UiTheme.FindStyle("slot-rare");
                slot.Sprite = UiTheme.GetPicture("sword");
                var label = canvas.AddPanel<Label>(x, y - 45, 120, 40);
                label.Style = UiTheme.FindStyle("number");
                labels.Add(label);
            }
            MeasureFrames(game, "nothing changes", _ => { });
            // Labels 0, 25 and 50 get a number that differs from the previous frame's, so that
            // each frame has a real change.
            MeasureFrames(
                game,
                "three texts change",
                frame =>
                {
                    for (int i = 0; i < 3; i++)
                        labels[i * 25].Text = (frame % 100).ToString();
                }
            );
            // The angle alternates between 0 and 0.01, so the canvas, and with it all its
            // children, moves in each frame.
            MeasureFrames(
                game,
                "everything is drawn",
                frame => canvas.Transform.LocalEuler = new(0, 0, frame % 2 * 0.01f)
            );
        }
    }

    static void MeasureFrames(Game game, string name, Action<int> changeUi)
    {
        double start = 0;
        long bytes = 0;
        // Negative frames are the warm-up: both counters are read at frame 0. changeUi gets
        // numbers from 0, and its own time and allocations are part of the result.
        for (int i = -WarmUpFrames; i < Frames; i++)
        {
            if (i == 0)
            {
                start = GetThreadTime();
                bytes = GC.GetAllocatedBytesForCurrentThread();
            }
            changeUi(i + WarmUpFrames);
            game.Step(TimeSpan.FromSeconds(1 / 60.0));
        }
        Console.WriteLine(
            $"  {name, -24} {(GetThreadTime() - start) / Frames:0.000} ms, {(GC.GetAllocatedBytesForCurrentThread() - bytes) / Frames} bytes"
        );
    }

    /// <summary>
    /// Returns the processor time of this thread in milliseconds. It does not include waiting for the screen or for
    /// other programs.
    /// </summary>
    internal static double GetThreadTime()
    {
        const int ThreadCpuTime = 3;
        _ = clock_gettime(ThreadCpuTime, out var time);
        // For example, 2 seconds and 500,000 nanoseconds give 2000.5. Only the difference of two
        // readings on the same thread is meaningful.
        return time.Seconds * 1e3 + time.Nanoseconds / 1e6;
    }

    [DllImport("libc")]
    static extern int clock_gettime(int clock, out TimeSpec time);

    /// <summary>
    /// Native code fills this struct, so the order and size of its fields must match the C
    /// library's timespec with 64-bit values.
    /// </summary>
    struct TimeSpec
    {
        public long Seconds;
        public long Nanoseconds;
    }
}
