/*
 * Calls Walk.Through once for each length, so every labyrinth gets its own run. A run raises the
 * opening message, steps the pair by hand until the labyrinth reports that it is created, and
 * prints the total time and the longest step. Then it puts the camera at two places and measures
 * ordinary frames there.
 */
namespace Korvo.Bench;

using System.Diagnostics;
using Korvo.Engine;
using Korvo.Game.Labyrinth;
using Korvo.Workshop;

/// <summary>The labyrinth at several lengths: how long it takes to build, how long the loading screen stands still meanwhile, and its usual frames.</summary>
static class MazeBench
{
    const int Frames = 90;
    static readonly int[] Lengths = [15, 40, 80];

    public static void Run()
    {
        foreach (int columns in Lengths)
            Walk.Through("late", game =>
            {
                var world = game.Pair.Eye.KeepOpen();
                game.PrepareMaze(columns);
                var (longest, start) = (TimeSpan.Zero, Stopwatch.GetTimestamp());
                game.Get<Korvo.UI.UIMessenger>().RaiseEvent(new("try_open_labyrinth"));
                // Goes on stepping until exactly one constructor exists and it is created; none,
                // or one still building, keeps the loop going.
                while (SceneObject.FindAll<LabyrinthConstructor>() is not [{ IsCreated: true }])
                {
                    long frame = Stopwatch.GetTimestamp();
                    game.Pair.Step();
                    longest = TimeSpan.FromTicks(Math.Max(longest.Ticks, Stopwatch.GetElapsedTime(frame).Ticks));
                }
                Console.WriteLine(
                    $"  {columns} columns: built in {Stopwatch.GetElapsedTime(start).TotalSeconds:0.00} s, longest frame {longest.TotalMilliseconds:0} ms");
                game.Pair.Step(60);
                var dungeon = SceneObject.FindAll<LabyrinthConstructor>()[0];
                foreach (var (place, share) in new[] { ("start", 0f), ("middle", 0.5f) })
                {
                    // With 40 columns the camera goes to x -100, then to -80.
                    dungeon.SetCameraToposition(new(-100 + columns * share, 0, 0));
                    game.Pair.Step(3);
                    Console.WriteLine($"    {place,-6} {FrameTimes.Of(game.Pair, Frames).Usual}; {world.DrawCalls} draws, {world.Triangles} triangles");
                }
            });
    }
}
