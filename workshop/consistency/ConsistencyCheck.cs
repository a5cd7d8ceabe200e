namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>Compares the client's models with the server's data, once all messages have arrived.</summary>
public static class ConsistencyCheck
{
    /// <summary>The number of frames to wait for replies, pushes and flying icons.</summary>
    const int MaxFrames = 250;

    const int MaxListedDifferences = 10;

    static readonly IConsistencyCheck[] Checks = Subsystems.CreateImplementations<IConsistencyCheck>();

    /// <exception cref="PlayException">The client and the server differ. The message lists where.</exception>
    public static void Check(ClientServerPair pair)
    {
        for (int frames = 0; ; frames += 10)
        {
            pair.Step(10); // Even if both sides already agree, a request may still be on its way.
            string[] differences = FindDifferences(pair);
            if (differences.Length == 0)
                return;
            if (frames >= MaxFrames)
                throw new PlayException(
                    $"Client and server disagree: {string.Join("; ", differences.Take(MaxListedDifferences))}."
                );
        }
    }

    static string[] FindDifferences(ClientServerPair pair)
    {
        var player = pair.GetService<Player>();
        string[] known = [.. Checks.SelectMany(topic => topic.DescribeClientState(pair))];
        string[] real = pair.Server.Game.RunTurn(
            player.ID,
            turn => Checks.SelectMany(topic => topic.DescribeServerState(turn)).ToArray()
        );
        return
        [
            .. known.Except(real).Select(fact => $"only the client has {fact}"),
            .. real.Except(known).Select(fact => $"only the server has {fact}"),
        ];
    }
}
