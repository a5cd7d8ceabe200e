namespace Korvo.Bench;

/// <summary>What it costs to open a window and to leave it open.</summary>
static class WindowTimes
{
    const int FramesOfOpening = 60, FramesOfRest = 150;

    /// <summary>Opens a window twice, and tells its longest frames and how many frames allocate while it rests.</summary>
    /// <param name="approach">Plays up to the window, and returns the last step, which opens it.</param>
    public static void MeasureOpening(this Driver game, string name, Func<Action> approach, Action leave = null)
    {
        foreach (string time in new[] { "first", "again" })
        {
            var open = approach();
            game.Watch(() =>
            {
                game.Pair.Step(FramesOfOpening / 2);
                string longest = FrameTimes.Of(() => game.Pair.Step(), FramesOfOpening, open).Longest;
                game.Pair.Step(FramesOfOpening);
                // The pair itself takes the same few bytes in every frame.
                long[] bytes = FrameTimes.Of(() => game.Pair.Step(), FramesOfRest).Bytes;
                long least = bytes.Min();
                Console.WriteLine($"  {name,-24} {time} {longest}; at rest {bytes.Count(b => b > least)} of {FramesOfRest} frames "
                    + $"take more than {least} bytes, together {bytes.Sum() - least * FramesOfRest} ({Sight.Node})");
            });
            leave?.Invoke();
            game.GoHome();
        }
    }
}
