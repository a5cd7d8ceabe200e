namespace Korvo.Workshop;

using Korvo.Logging;

/// <summary>
/// A visit to a saved game, from the town on: <c>PlaySession.Late.Run(game => game.Tap("Storage").CheckScreen("storage"))</c>.
/// It fails if either side has logged an error on the way, or if they do not agree at the end.
/// </summary>
public sealed record PlaySession(string Game)
{
    public static PlaySession First => new("first");
    public static PlaySession New => new("new");
    public static PlaySession Middle => new("middle");
    public static PlaySession Late => new("late");

    /// <summary>Quicker, but pictures then show the interface alone.</summary>
    public PlaySession WithoutWindow => this with { IsDrawn = false };

    public bool IsDrawn { get; init; } = true;

    /// <summary>Its first two letters. Names of what is to be tapped are English all the same.</summary>
    public string Language { get; init; } = "en";

    /// <summary>A folder in which the game is left for <c>./play --data</c>.</summary>
    public string Data { get; init; }

    /// <summary>The folder of such a game, whose server this player shares.</summary>
    public string Beside { get; init; }

    /// <summary>When and where it is played. A game that is left in a folder is played here and now.</summary>
    public TestTime Time { get; init; }

    public void Run(Action<Driver> play)
    {
        var game = SavedGame.Get(Game);
        var server = Data == null ? new(content: BuiltContent.Game, time: Time) : CreateServer(Data, Beside ?? Data);
        using var pair = new ClientServerPair(server, IsDrawn, Data, Language);
        game.Load(pair);
        var driver = new Driver(pair.StartGame()).WaitForIdle();
        play(driver);
        ConsistencyCheck.Check(pair);
        CheckLogs(pair, [.. driver.AllowedErrors]);
        if (Data != null)
            AlignClock(server);
    }

    /// <summary>
    /// The program plays on by the machine's clock. Where the game is ahead of that, it goes on the next day, or all that
    /// is timed would stand still.
    /// </summary>
    static void AlignClock(InProcessServer server)
    {
        int days = (int)Math.Ceiling((server.Game.Now - DateTimeOffset.UtcNow).TotalDays);
        if (days <= 0)
            return;
        server.Store.Execute("UPDATE clock SET days_ahead = ?1", days);
        server.Store.Commit();
    }

    /// <summary>
    /// Where the program keeps its server's files. A new game begins an hour ago, so that it is not ahead after a short
    /// walk.
    /// </summary>
    static InProcessServer CreateServer(string data, string home)
    {
        if (Directory.Exists(data) && Directory.EnumerateFileSystemEntries(data).Any())
            throw new PlayException($"{data} holds other files; please name an empty folder.");
        if (home != data && !File.Exists(GetDatabasePath(home)))
            throw new PlayException($"Nobody has left a game in {home}.");
        Directory.CreateDirectory(Path.GetDirectoryName(GetDatabasePath(home)));
        var begins = DateTimeOffset.UtcNow - (home == data ? TimeSpan.FromHours(1) : TimeSpan.Zero);
        return new(GetDatabasePath(home), BuiltContent.Game, time: new() { Now = begins });
    }

    static string GetDatabasePath(string data) => Path.Combine(data, "server", "players.db");

    /// <summary>The server logs nothing but troubles, such as a request for which it has no rule.</summary>
    public static void CheckLogs(ClientServerPair pair, params string[] expected)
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
