namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.Engine;

/// <summary>
/// Looks for memory leaks. Each round opens all windows of the late game and visits all places. If memory grows from
/// round to round, there is a leak.
/// </summary>
static class LongSessionBench
{
    const int Rounds = 5;
    const int DrawnFrames = 5;

    public static void Run() => PlayRounds(Rounds, (1280, 720));

    /// <summary>Caches of drawn pictures grow with the window. This shows whether they have a limit.</summary>
    public static void RunInLargeWindow() => PlayRounds(1, (3840, 2160));

    static void PlayRounds(int rounds, (int Width, int Height) size)
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = DrawnGame.Start(pair).Resize(size.Width, size.Height);
        ReportMemory("at the start");
        for (int round = 1; round <= rounds; round++)
        {
            var time = Stopwatch.StartNew();
            foreach (string node in Gallery.DirectNodes)
            {
                Gallery.OpenNode(game, node);
                game.RunWithDrawing(() => pair.Step(DrawnFrames));
                pair.Log.Clear();
            }
            game.ReturnToTown()
                .StartBattle("camp_1_1")
                .FightUntilResult()
                .ReturnToTown()
                .OpenForge("make_sword_1")
                .LeaveForge()
                .ReturnToTown()
                .OpenLabyrinth();
            game.ReturnToTown().Wait(10);
            ReportMemory($"after round {round}, which took {time.Elapsed.TotalSeconds:0} s");
        }
    }

    static void ReportMemory(string moment)
    {
        long heap = GC.GetTotalMemory(forceFullCollection: true);
        int components = SceneObject.FindActiveComponents<Component>().Length;
        Console.WriteLine(
            $"  {moment}: {heap / 1e6:0.0} MB on the heap, {Environment.WorkingSet / 1e6:0} MB in total, {components} components"
        );
    }
}
