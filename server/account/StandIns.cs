namespace Korvo.LocalServer;

/// <summary>
/// Players whom the server plays, so that one person alone meets rivals, friends and clans. They have accounts like
/// anybody's, act by <see cref="Turn.Ask"/> when their timers fall due, and cannot be signed in to.
/// </summary>
public static class StandIns
{
    /// <summary>
    /// The turn of the stand-in of this name, who is made if there is none. If a person has the name, his gets a
    /// number.
    /// </summary>
    /// <param name="furnish">Gives a new one what he has beyond any new player's things.</param>
    public static Turn StandIn(this Turn turn, string name, Action<Turn>? furnish = null)
    {
        if (turn.Server.Accounts.FindStandIn(name) is { } known)
            return turn.With(known);
        var standIn = turn.With(turn.Server.Accounts.CreateStandIn(name));
        string shown = name;
        for (int number = 2; turn.IsNameTaken(shown); number++)
            shown = $"{name} {number}";
        standIn.Rename(shown);
        furnish?.Invoke(standIn);
        return standIn;
    }
}
