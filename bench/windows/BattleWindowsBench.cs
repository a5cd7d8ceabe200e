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
            Measure(time, PrepareTap(game, "settings"));
            Measure(time, PrepareTap(game, "Leave"));
            Measure(time, PrepareTap(game, "Yes, leave"), hasOpened: () => BattleActions.IsResultShown);

            game.WaitForResult().Tap("Try again").EnterArena().PlaceHeroes();
            Measure(time, PrepareTap(game, "Fight!"), hasOpened: () => Screen.CurrentNode == "BattleScreenNode");
            // The result opens by itself.
            Measure(time, open: null, hasOpened: () => BattleActions.IsResultShown);
            Measure(time, PrepareTap(game.WaitForResult(), "log"));
            game.ReturnToTown();
        }

        // Without "hasOpened", the window opens in the first frame.
        void Measure(string time, Action open, Func<bool> hasOpened = null)
        {
            var firstFrame = FrameTimes.Measure(pair, 1, open);
            // Only afterwards is it known in which frame the window opened, so each frame is measured.
            for (int frames = 0; hasOpened?.Invoke() == false; frames++)
            {
                if (frames == MaxFrames)
                    throw new PlayException("The window did not open.", Screen.Describe());
                firstFrame = FrameTimes.Measure(pair, 1);
            }

            var nextFrames = FrameTimes.Measure(pair, OpeningFrames);
            var longest = new[] { firstFrame, nextFrames }.MaxBy(times => times.MainThreadTimes.Max());
            Console.WriteLine($"  {Screen.CurrentNode, -28} {time} {longest.MaxSummary}");
        }
    }
}
