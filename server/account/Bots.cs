namespace Korvo.LocalServer;

/// <summary>
/// Players whom the server plays, so that one person alone meets rivals, friends and clans. They have accounts like
/// anybody's, act by <see cref="Turn.ExecuteRequest"/> when their timers fall due, and cannot be signed in to.
/// </summary>
public static class Bots
{
    /// <summary>
    /// The turn of the bot of this name, who is made if there is none. If a person has the name, his gets a
    /// number.
    /// </summary>
    /// <param name="furnish">Gives a new one what he has beyond any new player's things.</param>
    public static Turn GetOrCreateBot(this Turn turn, string name, Action<Turn>? furnish = null)
    {
        if (turn.Server.Accounts.FindBot(name) is { } known)
            return turn.ForPlayer(known);
        var bot = turn.ForPlayer(turn.Server.Accounts.CreateBot(name));
        string shown = name;
        for (int number = 2; turn.IsNameTaken(shown); number++)
            shown = $"{name} {number}";
        bot.Rename(shown);
        furnish?.Invoke(bot);
        return bot;
    }
}
