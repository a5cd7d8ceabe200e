namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.Engine;
using Raylib_cs;

/// <summary>Draws the scenes of <see cref="WorldScenes"/> in a window, says how long frames take, and saves pictures to artifacts/pictures/.</summary>
static class WorldBench
{
    sealed class Window(WorldPainter painter) : IRenderer
    {
        public void Draw()
        {
            Raylib.BeginDrawing();
            painter.Draw(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
            Raylib.EndDrawing();
        }
    }

    public static void Run()
    {
        const int frames = 60;
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.InitWindow(1280, 720, "Korvo");
        string pictures = Path.Combine(WorldScenes.Root, "artifacts/pictures");
        Directory.CreateDirectory(pictures);
        using (var painter = new WorldPainter())
            foreach (var (name, build) in WorldScenes.All) Measure(name, build, frames, painter, pictures);
        Raylib.CloseWindow();
    }

    static void Measure(string name, Action build, int frames, WorldPainter painter, string pictures)
    {
        using var game = new Game(new Window(painter));
        long start = Stopwatch.GetTimestamp();
        build();
        double built = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        var times = new double[frames];
        long bytes = 0;
        var cpu = Environment.CpuUsage.TotalTime;
        for (int i = 0; i < frames; i++)
        {
            if (i == frames / 2) bytes = GC.GetAllocatedBytesForCurrentThread();
            long before = Stopwatch.GetTimestamp();
            game.Step(TimeSpan.FromSeconds(1 / 30.0));
            times[i] = Stopwatch.GetElapsedTime(before).TotalMilliseconds;
        }
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        cpu = Environment.CpuUsage.TotalTime - cpu;
        var picture = Raylib.LoadImageFromScreen();
        Raylib.ExportImage(picture, Path.Combine(pictures, $"world-{name}.png"));
        Raylib.UnloadImage(picture);
        Array.Sort(times);
        Console.WriteLine($"{name}: median {times[frames / 2]:0.0} ms, best tenth {times[frames / 10]:0.0}, worst twentieth {times[frames * 19 / 20]:0.0}, processors {cpu.TotalMilliseconds / frames:0}; "
            + $"{painter.DrawCalls} draws, {painter.Triangles} triangles; built in {built:0} ms; {bytes} bytes allocated in {frames - frames / 2} frames");
    }
}
