namespace Korvo.Bench;

using Korvo.Engine;

/// <summary>
/// Measures the hero screens: their longest frame while they open, and their usual frames with the animated hero.
/// </summary>
static class HeroBench
{
    const int Rounds = 5;

    public static void Run() =>
        TownBench.RunInTown(
            (game, window, painter) =>
            {
                var openings = new Dictionary<string, List<FrameTimes>>();
                for (int round = 1; round <= Rounds; round++)
                {
                    Open("barracks", "Heroes");
                    Open("hero", "Hloin");
                    Open("next hero", "next");
                    Open("level up", "Level up");
                    GoBack();
                    Open("weapons", "GearSlot #3");
                    Open("looks", "Look");
                    for (int i = 0; i < 3; i++)
                        GoBack();

                    void Open(string name, string wayIn)
                    {
                        if (round == 1)
                            openings[name] = [];
                        openings[name].Add(FrameTimes.Measure(game, 90, TownBench.CreateTap(wayIn)));
                        if (round == Rounds)
                            WorldBench.MeasureScene(name, game, window, painter);
                    }
                }
                foreach (var (name, times) in openings)
                {
                    Console.WriteLine($"  opening {name, -12} first {times[0].MaxSummary}");
                    // Other programs can only slow a run down, so the fastest run is the most accurate.
                    Console.WriteLine(
                        $"  opening {name, -12} again {times.Skip(1).MinBy(time => time.MainThreadTimes.Max()).MaxSummary}"
                    );
                }

                void GoBack() => FrameTimes.Measure(game, 45, () => GameEventMessage.SendBack());
            },
            "late"
        );
}
