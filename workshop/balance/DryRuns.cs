namespace Korvo.Workshop;

using Korvo.LocalServer;

/// <summary>Tries out turns without saving their changes.</summary>
static class DryRuns
{
    /// <summary>Runs an action and returns its result, but undoes its changes. Its exceptions are passed on.</summary>
    public static T DryRun<T>(this GameServer server, int player, Func<Turn, T> act)
    {
        T outcome = default;
        bool isOver = false;
        try
        {
            server.RunTurn(
                player,
                turn =>
                {
                    outcome = act(turn);
                    isOver = true;
                    throw new Refusal(Refusal.BadRequest);
                }
            );
        }
        catch (Refusal) when (isOver) { }
        return outcome;
    }
}
