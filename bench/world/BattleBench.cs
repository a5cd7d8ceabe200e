namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.Battle;
using Korvo.Game.Player;
using Korvo.Workshop;

/// <summary>
/// Measures how long a battle takes to load, and how much memory is in use after up to twenty battles. For the frames
/// of a fight, see <see cref="FightBench"/>.
/// </summary>
static class BattleBench
{
    const string Mission = "camp_3_8";
    const int BattleCount = 20;
    static readonly TimeSpan MinFrameTime = TimeSpan.FromSeconds(1 / 60.0);

    public static void Run()
    {
        using (var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true)))
            MeasureLoading(DrawnGame.Start(pair));
        PlaySession.Late.WithoutWindow.Run(MeasureMemory);
    }

    /// <summary>
    /// Each frame lasts at least 1/60 s of game time, because some steps of the loading wait for time to pass.
    /// </summary>
    static void MeasureLoading(Driver game)
    {
        game.Pair.ScreenCapture.EnableDrawing();
        foreach (string time in new[] { "first", "again" })
        {
            var taken = TimeSpan.Zero;
            var frame = MinFrameTime;
            var frames = 0;
            game.GetService<BattleStarterController>()
                .TryStartMission(
                    game.GetService<CampaignStorage>().FindMissionByName(Mission),
                    isAutoBattle: false,
                    checkPlayerHeroes: false
                );
            // The first of these tasks shows the loading screen, and the second hides it.
            int lines = game.Pair.Log.Count;
            while (game.Pair.Log.Skip(lines).Count(line => line.Contains("TaskCompleted|LoadingWindowTask")) < 2)
            {
                long start = Stopwatch.GetTimestamp();
                game.Pair.Wait(frame);
                frames++;
                frame = TimeSpan.FromTicks(Math.Max(Stopwatch.GetElapsedTime(start).Ticks, MinFrameTime.Ticks));
                taken += frame;
            }
            Console.WriteLine($"  from the start to the arena, {time}: {taken.TotalSeconds:0.00} s in {frames} frames");
            game.EnterArena().ReturnToTown();
        }
    }

    static void MeasureMemory(Driver game)
    {
        for (int battle = 1; battle <= BattleCount; battle++)
        {
            game.StartBattle("camp_1_1").FightUntilResult().Pair.Log.Clear();
            if (battle is 1 or 2 or BattleCount / 2 or BattleCount)
                Console.WriteLine(
                    $"  after battle {battle, 2}: {GC.GetTotalMemory(true) / 1e6:0.0} MB on the heap, {Environment.WorkingSet / 1e6:0} MB in total"
                );
        }
    }
}
