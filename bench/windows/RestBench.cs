namespace Korvo.Bench;

/// <summary>
/// What the windows of the game allocate while they rest, drawn, in the late game. Those that allocate nothing are only
/// counted.
/// </summary>
static class RestBench
{
    const int Frames = 90;

    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = Watched.Start(pair);
        game.DrawWhile(() => pair.Step(40 * Frames)); // for a minute the town prepares pictures for later
        int quiet = 0;
        foreach (string node in Gallery.Nodes)
        {
            Gallery.Open(game, node);
            long[] bytes = null;
            game.DrawWhile(() =>
            {
                pair.Step(Frames);
                bytes = FrameTimes.Of(pair, Frames).Bytes;
            });
            // A countdown writes a new text once a second, and over the town somebody else may have something to do.
            if (bytes.Sum() == 0)
                quiet++;
            else
                Console.WriteLine(
                    $"  {node, -40} {bytes.Count(b => b > 0), 3} of {Frames} frames allocate, together {bytes.Sum(), 8} bytes"
                );
        }
        Console.WriteLine($"  {quiet} others allocate nothing");
    }
}
