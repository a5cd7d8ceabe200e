namespace Korvo.Bench;

using Korvo.Core;
using Korvo.Game.Labyrinth;
using Korvo.UI;
using Korvo.Workshop;

/// <summary>
/// Measures labyrinths of several lengths: how long they take to build, how long the loading screen freezes, and their
/// usual frames compared with the town's.
/// </summary>
static class LabyrinthBench
{
    const int Frames = 90;
    static readonly int[] ColumnCounts = [15, 40, 80];

    /// <summary>The position of the first column in the scene. Each column is one unit wide.</summary>
    const float FirstColumnX = -100;

    public static void Run()
    {
        foreach (int columns in ColumnCounts)
            PlaySession.Late.Run(game => MeasureLabyrinth(game, columns));
    }

    static void MeasureLabyrinth(Driver game, int columns)
    {
        var world = game.Pair.ScreenCapture.EnableDrawing();
        Report("the town"); // for comparison
        game.PrepareFakeLabyrinth(columns);
        var dungeon = game.GetService<SpecialReactiveProperty<LabyrinthConstructor>>().Value;
        var frames = new List<FrameTimes>();
        game.GetService<UIMessenger>().Raise("try_open_labyrinth");
        while (!dungeon.IsCreated)
            frames.Add(FrameTimes.Measure(game.Pair, 1));
        Console.WriteLine(
            $"  {columns} columns: built in {frames.Sum(frame => frame.WallTimes[0]) / 1000:0.00} s and {frames.Count} frames, "
                + $"the longest {frames.Max(frame => frame.WallTimes[0]):0} ms, main thread {frames.Max(frame => frame.MainThreadTimes[0]):0}"
        );
        game.Pair.Step(60);
        foreach (var (place, column) in new[] { ("its start", 0), ("its middle", columns * 0.5f) })
        {
            dungeon.SetCameraToposition(new(FirstColumnX + column, 0, 0));
            Report(place);
        }

        void Report(string what)
        {
            game.Pair.Step(3);
            Console.WriteLine(
                $"    {what, -10} {FrameTimes.Measure(game.Pair, Frames).MedianSummary}; {world.DrawCalls} draws, {world.Triangles} triangles"
            );
        }
    }
}
