namespace Korvo.Workshop;

using Korvo.Logging;

/// <summary>
/// A visit to a saved game, from the town on: <c>Walk.Through("late", game => game.Tap("Storage").See("storage"))</c>.
/// It fails if either side has logged an error on the way, or if they do not agree at the end.
/// </summary>
public static class Walk
{
    /// <param name="expected">Words of the errors that the walk brings about on purpose.</param>
    /// <param name="isDrawn">False is quicker, but pictures then show the interface alone.</param>
    /// <param name="data">A folder in which the game is left for <c>./play --data</c>.</param>
    /// <param name="beside">The folder of such a game, whose server this player shares.</param>
    public static void Through(
        string savedGame,
        Action<Driver> walk,
        string[] expected = null,
        bool isDrawn = true,
        string data = null,
        string beside = null
    )
    {
        var saved = SavedGame.Named(savedGame);
        using var pair = new Pair(data == null ? null : ServerIn(data, beside ?? data), isDrawn, data);
        saved.Load(pair);
        walk(new Driver(pair.Play()).Rest());
        Agreement.Check(pair);
        CheckLogs(pair, expected ?? []);
    }

    /// <summary>
    /// Where the program keeps its server's files, and on the clock that the program will go on with.
    /// </summary>
    static InlineServer ServerIn(string data, string home)
    {
        if (Directory.Exists(data) && Directory.EnumerateFileSystemEntries(data).Any())
            throw new PlayException($"{data} holds other files; please name an empty folder.");
        if (home != data && !File.Exists(PlayersIn(home)))
            throw new PlayException($"Nobody has left a game in {home}.");
        Directory.CreateDirectory(Path.GetDirectoryName(PlayersIn(home)));
        var server = new InlineServer(PlayersIn(home), BuiltContent.Game);
        server.Time.Now = DateTimeOffset.UtcNow;
        return server;
    }

    static string PlayersIn(string data) => Path.Combine(data, "server", "players.db");

    /// <summary>The server logs nothing but troubles, such as a request for which it has no rule.</summary>
    public static void CheckLogs(Pair pair, params string[] expected)
    {
        var errors = pair
            .Log.Where(line => line.Split(' ', 3)[1] == nameof(LogType.ERROR))
            .Select(line => $"The client has logged an error: {line}")
            .Concat(pair.Server.Log.Select(line => $"The server has logged: {line}"))
            .Where(line => !expected.Any(line.Contains))
            .Distinct()
            .ToArray();
        if (errors.Length > 0)
            throw new PlayException(string.Join('\n', errors));
    }
}
