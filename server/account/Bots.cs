namespace Korvo.LocalServer;

/// <summary>
/// Players that the server controls, so that a single person also meets rivals, friends and clans. They have normal
/// accounts and act through <see cref="Turn.ExecuteRequest"/> when their timers are due. Nobody can sign in as a bot.
/// </summary>
public static class Bots
{
    /// <summary>
    /// Gets the turn of the bot with this name, and creates the bot if needed. If a player already has the name, the
    /// bot's visible name gets a number.
    /// </summary>
    /// <param name="initialize">Gives a new bot what it has beyond a normal new player.</param>
    public static Turn GetOrCreateBot(this Turn turn, string name, Action<Turn>? initialize = null)
    {
        int? knownId = turn.Server.Accounts.FindBot(name);
        if (knownId != null)
            return turn.ForPlayer(knownId.Value);

        var bot = turn.ForPlayer(turn.Server.Accounts.CreateBot(name));
        string uniqueName = name;
        for (int number = 2; turn.IsNameTaken(uniqueName); number++)
            uniqueName = $"{name} {number}";
        bot.RenamePlayer(uniqueName);
        initialize?.Invoke(bot);
        return bot;
    }
}
