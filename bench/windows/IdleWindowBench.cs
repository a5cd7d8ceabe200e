namespace Korvo.Bench;

/// <summary>
/// Measures how much memory each window allocates while nothing happens. Windows that allocate nothing are only
/// counted.
/// </summary>
static class IdleWindowBench
{
    const int Frames = 90;

    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = DrawnGame.Start(pair);
        game.RunWithDrawing(() => pair.Step(40 * Frames)); // For a minute, the town prepares pictures for later.
        int quiet = 0;
        foreach (string node in Gallery.Nodes)
        {
            Gallery.OpenNode(game, node);
            long[] bytes = null;
            game.RunWithDrawing(() =>
            {
                pair.Step(Frames);
                bytes = FrameTimes.Measure(pair, Frames).AllocatedBytes;
            });
            // Some of this is expected: countdowns write a new text each second, and the town behind a popup allocates
            // memory too.
            if (bytes.Sum() == 0)
                quiet++;
            else
                Console.WriteLine(
                    $"  {node, -40} {bytes.Count(b => b > 0), 3} of {Frames} frames allocate, {bytes.Sum(), 8} bytes in total"
                );
        }
        Console.WriteLine($"  {quiet} other screens allocate nothing");
    }
}
