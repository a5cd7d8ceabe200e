/*
 * Plays into one camp mission twice within a single session and prints four figures for each pass:
 * arrival, opening, rest and dragging. The local Measure does the timing by stepping the whole
 * pair inside RunWithDrawing; only the figure at rest goes round it and uses StepClient. Each pass
 * has to end back in the town, where the next one starts.
 */
namespace Korvo.Bench;

using System.Numerics;
using Korvo.Battle;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Workshop;

/// <summary>
/// Measures the screen for placing heroes: its longest frame while it opens and while a hero is dragged. The server
/// runs on the main thread here.
/// </summary>
static class PlacementBench
{
    const string Mission = "camp_1_2";
    const int Frames = 50;

    public static void Run() =>
        PlaySession.Late.Run(game =>
        {
            foreach (string time in new[] { "first", "again" })
            {
                game.GetService<BattleStarterController>()
                    .TryStartMission(
                        game.GetService<CampaignStorage>().FindMissionByName(Mission),
                        isAutoBattle: false,
                        checkPlayerHeroes: false
                    );
                // Only afterwards is it known which frame opened the screen, so each frame is measured.
                FrameTimes arrival = null;
                // A turn of the loop first waits, unmeasured, for any dialogue to end and then
                // times one frame. Each timing replaces the last, so arrival ends up holding the
                // frame that brought the screen.
                for (int frames = 0; Screen.CurrentNode != "PreBattleScreen"; frames++)
                {
                    if (frames == 600)
                        throw new PlayException("The placement screen did not open.", Screen.Describe());
                    game.WaitUntil(() => Screen.CurrentNode != "DialogNode", "the end of the dialogue");
                    arrival = Measure(1);
                }
                Report("arrival", arrival.MaxSummary);
                Report("opening", Measure(Frames).MaxSummary);

                game.WaitForPlacement();
                Report(
                    "at rest",
                    FrameTimes.Measure(() => game.Pair.StepClient(TimeSpan.FromSeconds(0.02)), 20).MedianSummary
                );

                // Both points are looked up before the pointer goes down, so the search stays out
                // of the timing.
                var from = Driver.GetScreenPoint(PlacementActions.GetCard(PlacementActions.UnplacedHeroes[0]));
                var to = PlacementActions.GetScreenPoint(PlacementActions.Ghosts.GetFreeCell());
                var frame = 0f;
                PlayerInput.MovePointer(from);
                PlayerInput.PressPointer();
                // The float counter keeps the division fractional: over 50 frames the pointer goes
                // from 0 through 0.02 to 0.98 of the way.
                Report(
                    "dragging",
                    Measure(Frames, () => PlayerInput.MovePointer(Vector2.Lerp(from, to, frame++ / Frames))).MaxSummary
                );
                game.ReleasePointer().ReturnToTown();

                void Report(string name, string figures) => Console.WriteLine($"  {name, -9} {time} {figures}");
            }

            FrameTimes Measure(int frames, Action each = null)
            {
                FrameTimes times = null;
                game.RunWithDrawing(() =>
                    times = FrameTimes.Measure(
                        () =>
                        {
                            // The move comes before the step, so that the timed frame has to
                            // handle it.
                            each?.Invoke();
                            game.Pair.Step();
                        },
                        frames
                    )
                );
                return times;
            }
        });
}
