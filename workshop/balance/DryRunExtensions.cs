namespace Korvo.Workshop;

using Korvo.LocalServer;

/// <summary>Tries out turns without saving their changes.</summary>
static class DryRunExtensions
{
    /// <summary>Runs an action and returns its result, but undoes its changes. Its exceptions are passed on.</summary>
    public static T DryRun<T>(this GameServer server, int player, Func<Turn, T> action)
    {
        T result = default;
        bool hasFinished = false;
        try
        {
            server.RunTurn(
                player,
                turn =>
                {
                    result = action(turn);
                    hasFinished = true;
                    throw new Refusal(Refusal.BadRequest); // This undoes the turn.
                }
            );
        }
        catch (Refusal) when (hasFinished) { }
        return result;
    }
}
