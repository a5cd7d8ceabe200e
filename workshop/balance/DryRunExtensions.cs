namespace Korvo.Workshop;

using Korvo.LocalServer;

/// <summary>Tries out turns without saving their changes.</summary>
static class DryRunExtensions
{
    /// <summary>Runs an action and returns its result, but undoes its changes. Its exceptions are passed on.</summary>
    public static T DryRun<T>(this GameServer server, int player, Func<Turn, T> action)
    {
        T outcome = default;
        bool isOver = false;
        try
        {
            server.RunTurn(
                player,
                turn =>
                {
                    outcome = action(turn);
                    isOver = true;
                    throw new Refusal(Refusal.BadRequest);
                }
            );
        }
        catch (Refusal) when (isOver) { }
        return outcome;
    }
}
