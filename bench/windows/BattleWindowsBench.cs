namespace Korvo.Bench;

using static Korvo.Bench.Watched;

/// <summary>The windows of a battle, drawn: the longest frame from that in which each is asked for.</summary>
static class BattleWindowsBench
{
    const string Mission = "camp_1_2"; // one round, and nobody speaks after it
    const int FramesOfOpening = 60;
    const int MostFrames = 3000;

    public static void Run()
    {
        using var pair = SavedGame.Named("late").Load(new Pair(isDrawn: true));
        var game = Start(pair);
        pair.Eye.KeepOpen();
        foreach (string time in new[] { "first", "again" })
        {
            game.StartBattle(Mission);
            Measure(Press(game, "settings"));
            Measure(Press(game, "Leave"));
            Measure(Press(game, "Yes, leave"), () => Battles.IsResultShown);
            game.AwaitResult().Tap("Try again").EnterArena().PlaceHeroes();
            Measure(Press(game, "Fight!"), () => Sight.Node == "BattleScreenNode");
            Measure(null, () => Battles.IsResultShown);
            Measure(Press(game.AwaitResult(), "log"));
            game.GoHome();

            void Measure(Action act, Func<bool> hasCome = null)
            {
                var asked = FrameTimes.Of(pair, 1, act);
                for (int frames = 0; hasCome?.Invoke() == false; frames++)
                    asked =
                        frames < MostFrames
                            ? FrameTimes.Of(pair, 1)
                            : throw new PlayException("The window never came.", Sight.Describe());
                var opening = FrameTimes.Of(pair, FramesOfOpening);
                Console.WriteLine(
                    $"  {Sight.Node, -28} {time} {new[] { asked, opening }.MaxBy(times => times.Main.Max()).Longest}"
                );
            }
        }
    }
}
