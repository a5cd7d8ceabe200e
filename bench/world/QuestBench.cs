namespace Korvo.Bench;

using Korvo.Engine;
using Korvo.UI;

/// <summary>What the quest book and the citizens' requests cost: their longest frame while they open, and what they allocate at rest.</summary>
static class QuestBench
{
    const int FramesOfOpening = 60, FramesAtRest = 120, Repeats = 6;

    public static void Run()
    {
        using var pair = SavedGame.Named("late").Load(new Pair(isDrawn: true));
        var game = Watched.Start(pair);
        Console.WriteLine($"  the town, with something to collect: {AtRest()}");
        foreach (string message in new[] { "show_quest_screen_node", "show_daily_missions_info_node", "show_small_quest_info_node" })
        {
            Console.WriteLine($"  {message,-30} first {Open(message).Longest}; {AtRest()}");
            // What else the machine does only adds: the least of several is the truest.
            var again = Enumerable.Range(0, Repeats).Select(_ => Open(message)).MinBy(frames => frames.Main.Max());
            Console.WriteLine($"  {message,-30} again {again.Longest}");
        }

        FrameTimes Open(string message)
        {
            game.GoHome();
            FrameTimes frames = null;
            game.Watch(() => frames = FrameTimes.Of(() => pair.Step(), FramesOfOpening, () => pair.Get<UIMessenger>().RaiseEvent(new UIMessage(message))));
            return frames;
        }

        string AtRest()
        {
            long before = 0, after = 0;
            FrameTimes frames = null;
            game.Rest().Wait(TimeSpan.FromSeconds(1)).Watch(() =>
            {
                before = GC.GetAllocatedBytesForCurrentThread();
                frames = FrameTimes.Of(() => pair.Step(), FramesAtRest);
                after = GC.GetAllocatedBytesForCurrentThread();
            });
            return $"at rest {frames.Longest}, {(after - before) / FramesAtRest} bytes a frame";
        }
    }
}
