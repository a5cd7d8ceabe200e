namespace Korvo.Workshop;

using Korvo.LocalServer;

/// <summary>Turns that are only thought through.</summary>
static class DryRuns
{
    /// <summary>What would come of a turn. Nothing of it stays; what it throws is passed on.</summary>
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
