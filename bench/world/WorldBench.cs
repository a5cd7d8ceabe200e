namespace Korvo.Bench;

using Korvo.Engine;
using Raylib_cs;

/// <summary>
/// Draws the scenes of <see cref="WorldScenes"/> in a real window, prints how long frames take, and saves pictures to
/// artifacts/pictures/.
/// </summary>
static class WorldBench
{
    const int Frames = 120;

    public static void Run()
    {
        UiTheme.Load();
        // Loads the game's assembly, because the figures' animation clips refer to its components.
        _ = typeof(Korvo.App.ClientApplication).Assembly.FullName;
        using var window = new Window("Korvo");
        Raylib.SetTargetFPS(0);
        using var painter = new WorldPainter();
        window.World = painter;
        foreach (var (name, build) in WorldScenes.All)
        {
            using var game = new Game(window);
            Device.ReportSize(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
            build();
            MeasureScene(name, game, window, painter);
        }
    }

    public static FrameTimes MeasureScene(string name, Game game, Window window, WorldPainter painter)
    {
        var times = FrameTimes.Measure(game, Frames);
        Console.WriteLine(
            $"  {name, -34} {times.MedianSummary}; {painter.DrawCalls} draws, {painter.Triangles} triangles"
        );
        window.SaveScreenshot(Path.Combine(WorldScenes.RepositoryFolder, $"artifacts/pictures/world-{name}.png"));
        game.Step(TimeSpan.Zero); // This frame is saved.
        return times;
    }
}
