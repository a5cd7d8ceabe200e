namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>While nothing is on its way, the client's models must say what the server has.</summary>
public static class Agreement
{
    /// <summary>Time for what is on its way to arrive: replies, pushes, icons that fly to their counters.</summary>
    const int FramesOfPatience = 250;

    const int MostTold = 10;

    static readonly IAgreement[] Topics = Subsystems.All<IAgreement>();

    /// <exception cref="PlayException">It lists the differences.</exception>
    public static void Check(Pair pair)
    {
        // Sides that agree now may still have a request between them.
        for (int frames = 0; Differences(pair.Step(10)) is [_, ..] differences; frames += 10)
            if (frames >= FramesOfPatience)
                throw new PlayException(
                    $"Client and server disagree: {string.Join("; ", differences.Take(MostTold))}."
                );
    }

    static string[] Differences(Pair pair)
    {
        var player = pair.Get<Player>();
        string[] known = [.. Topics.SelectMany(topic => topic.Known(pair))];
        string[] real = pair.Server.Game.Act(player.ID, turn => Topics.SelectMany(topic => topic.Real(turn)).ToArray());
        return
        [
            .. known.Except(real).Select(fact => $"only the client has {fact}"),
            .. real.Except(known).Select(fact => $"only the server has {fact}"),
        ];
    }
}
