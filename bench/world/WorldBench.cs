namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.Engine;
using Raylib_cs;

/// <summary>Draws the scenes of <see cref="WorldScenes"/> in the game's window, says how long frames take, and saves pictures to artifacts/pictures/.</summary>
static class WorldBench
{
    const int Frames = 60;

    public static void Run()
    {
        Skin.Load();
        using var window = new Window("Korvo");
        Raylib.SetTargetFPS(0);
        using var painter = new WorldPainter();
        window.World = painter;
        foreach (var (name, build) in WorldScenes.All) Measure(name, build, window, painter);
    }

    static void Measure(string name, Action build, Window window, WorldPainter painter)
    {
        using var game = new Game(window);
        long start = Stopwatch.GetTimestamp();
        build();
        double built = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        var times = new double[Frames];
        var cpu = Environment.CpuUsage.TotalTime;
        long bytes = 0;
        for (int i = 0; i < Frames; i++)
        {
            if (i == Frames / 2) bytes = GC.GetAllocatedBytesForCurrentThread();
            long before = Stopwatch.GetTimestamp();
            game.Step(TimeSpan.FromSeconds(1 / 30.0));
            times[i] = Stopwatch.GetElapsedTime(before).TotalMilliseconds;
        }
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        cpu = Environment.CpuUsage.TotalTime - cpu;
        window.SavePicture(Path.Combine(WorldScenes.Root, $"artifacts/pictures/world-{name}.png"));
        game.Step(TimeSpan.Zero);
        Array.Sort(times);
        Console.WriteLine($"  {name}: median {times[Frames / 2]:0.0} ms, best tenth {times[Frames / 10]:0.0}, worst twentieth {times[Frames * 19 / 20]:0.0}, "
            + $"processors {cpu.TotalMilliseconds / Frames:0}; {painter.DrawCalls} draws, {painter.Triangles} triangles; built in {built:0} ms; "
            + $"{bytes} bytes allocated in {Frames / 2} frames");
    }
}
