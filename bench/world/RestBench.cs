namespace Korvo.Bench;

/// <summary>What the windows of the game allocate while they rest, drawn, in the late game: all those that are not quiet, the worst first.</summary>
static class RestBench
{
    const int Frames = 90;

    public static void Run()
    {
        using var pair = SavedGame.Named("late").Load(new Pair(isDrawn: true));
        var game = Watched.Start(pair);
        var restless = new List<(string Node, long[] Bytes)>();
        foreach (string node in Gallery.Nodes)
        {
            Gallery.Open(game, node);
            game.Watch(() =>
            {
                pair.Step(Frames);
                restless.Add((node, FrameTimes.Of(pair, Frames).Bytes));
            });
        }
        int quiet = restless.RemoveAll(window => window.Bytes.Sum() == 0);
        Console.WriteLine($"  {quiet} screens and popups allocate nothing in {Frames} frames");
        // A countdown writes a new text once a second.
        foreach (var (node, bytes) in restless.OrderByDescending(window => window.Bytes.Sum()))
            Console.WriteLine($"  {node,-40} {bytes.Count(b => b > 0),3} frames, {bytes.Sum(),8} bytes");
    }
}
