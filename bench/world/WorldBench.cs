namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.Engine;
using Raylib_cs;

/// <summary>Draws the scenes of <see cref="WorldScenes"/> in the game's window, says how long frames take, and saves pictures to artifacts/pictures/.</summary>
static class WorldBench
{
    const int Frames = 200;

    public static void Run()
    {
        Skin.Load();
        using var window = new Window("Korvo");
        Raylib.SetTargetFPS(0);
        using var painter = new WorldPainter();
        window.World = painter;
        foreach (var (name, build) in WorldScenes.All)
        {
            using var game = new Game(window);
            build();
            Measure(name, game, window, painter);
        }
    }

    public static void Measure(string name, Game game, Window window, WorldPainter painter)
    {
        var times = new double[Frames];
        var cpu = Environment.CpuUsage.TotalTime;
        long bytes = 0;
        int allocating = 0;
        for (int i = 0; i < Frames; i++)
        {
            long before = Stopwatch.GetTimestamp(), had = GC.GetAllocatedBytesForCurrentThread();
            game.Step(TimeSpan.FromSeconds(1 / 30.0));
            times[i] = Stopwatch.GetElapsedTime(before).TotalMilliseconds;
            if (i < Frames / 2 || GC.GetAllocatedBytesForCurrentThread() == had) continue;
            bytes += GC.GetAllocatedBytesForCurrentThread() - had;
            allocating++;
        }
        cpu = Environment.CpuUsage.TotalTime - cpu;
        window.SavePicture(Path.Combine(WorldScenes.Root, $"artifacts/pictures/world-{name}.png"));
        game.Step(TimeSpan.Zero);
        Array.Sort(times);
        Console.WriteLine($"  {name}: median {times[Frames / 2]:0.0} ms, best tenth {times[Frames / 10]:0.0}, worst twentieth {times[Frames * 19 / 20]:0.0}, "
            + $"processors {cpu.TotalMilliseconds / Frames:0}; {painter.DrawCalls} draws, {painter.Triangles} triangles; "
            + $"{bytes} bytes allocated, by {allocating} of {Frames / 2} frames");
    }
}
