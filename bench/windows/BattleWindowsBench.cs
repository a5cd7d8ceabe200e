namespace Korvo.Bench;

using static Korvo.Bench.DrawnGame;

/// <summary>Measures the longest frame while each window of a battle opens.</summary>
static class BattleWindowsBench
{
    const string Mission = "camp_1_2"; // One round, without a dialogue at its end.
    const int OpeningFrames = 60;
    const int MaxFrames = 3000;

    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = Start(pair);
        pair.ScreenCapture.EnableDrawing();
        foreach (string time in new[] { "first", "again" })
        {
            game.StartBattle(Mission);
            Measure(PrepareTap(game, "settings"));
            Measure(PrepareTap(game, "Leave"));
            Measure(PrepareTap(game, "Yes, leave"), () => BattleActions.IsResultShown);
            game.WaitForResult().Tap("Try again").EnterArena().PlaceHeroes();
            Measure(PrepareTap(game, "Fight!"), () => Screen.CurrentNode == "BattleScreenNode");
            Measure(null, () => BattleActions.IsResultShown);
            Measure(PrepareTap(game.WaitForResult(), "log"));
            game.ReturnToTown();

            void Measure(Action act, Func<bool> hasCome = null)
            {
                var asked = FrameTimes.Measure(pair, 1, act);
                for (int frames = 0; hasCome?.Invoke() == false; frames++)
                    asked =
                        frames < MaxFrames
                            ? FrameTimes.Measure(pair, 1)
                            : throw new PlayException("The window did not open.", Screen.Describe());
                var opening = FrameTimes.Measure(pair, OpeningFrames);
                Console.WriteLine(
                    $"  {Screen.CurrentNode, -28} {time} {new[] { asked, opening }.MaxBy(times => times.MainThreadTimes.Max()).MaxSummary}"
                );
            }
        }
    }
}
