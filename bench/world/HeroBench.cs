/*
 * Goes through the hero screens twice in one running town, so that the first opening of each can
 * be set against a repeated one.
 */
namespace Korvo.Bench;

using Korvo.Engine;

/// <summary>The screens of the heroes: their longest frame while they open, and their frames while the figure moves.</summary>
static class HeroBench
{
    public static void Run() => TownBench.InTown((game, window, painter) =>
    {
        foreach (string time in new[] { "first", "again" })
        {
            // Each tap needs the screen that the step before left open, so the order matters.
            Open("barracks", "Heroes");
            Open("hero", "Mira");
            Open("next hero", "next");
            Open("level up", "Level up");
            Back();
            Open("weapons", "GearSlot #3");
            Open("looks", "Look");
            for (int i = 0; i < 3; i++) Back();

            void Open(string name, string wayIn)
            {
                Console.WriteLine($"  opening {name,-12} {time} {FrameTimes.Of(game, 90, TownBench.Tap(wayIn)).Longest}");
                // Only the second pass is measured at length.
                if (time == "again") WorldBench.Measure(name, game, window, painter);
            }
        }

        void Back() => FrameTimes.Of(game, 45, () => GameEventMessage.SendBack());
    }, "late");
}
