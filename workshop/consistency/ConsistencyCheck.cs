namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>While nothing is on its way, the client's models must say what the server has.</summary>
public static class ConsistencyCheck
{
    /// <summary>Time for what is on its way to arrive: replies, pushes, icons that fly to their counters.</summary>
    const int MaxFrames = 250;

    const int MaxListed = 10;

    static readonly IConsistencyCheck[] Checks = Subsystems.CreateAll<IConsistencyCheck>();

    /// <exception cref="PlayException">It lists the differences.</exception>
    public static void Check(ClientServerPair pair)
    {
        // Sides that agree now may still have a request between them.
        for (int frames = 0; FindDifferences(pair.Step(10)) is [_, ..] differences; frames += 10)
            if (frames >= MaxFrames)
                throw new PlayException(
                    $"Client and server disagree: {string.Join("; ", differences.Take(MaxListed))}."
                );
    }

    static string[] FindDifferences(ClientServerPair pair)
    {
        var player = pair.Get<Player>();
        string[] known = [.. Checks.SelectMany(topic => topic.GetClientState(pair))];
        string[] real = pair.Server.Game.RunTurn(
            player.ID,
            turn => Checks.SelectMany(topic => topic.GetServerState(turn)).ToArray()
        );
        return
        [
            .. known.Except(real).Select(fact => $"only the client has {fact}"),
            .. real.Except(known).Select(fact => $"only the server has {fact}"),
        ];
    }
}
