namespace Korvo.Workshop;

using Korvo.Logging;

/// <summary>
/// Plays a saved game from the town on, for example <c>PlaySession.Late.Run(game =>
/// game.Tap("Storage").CheckScreen("storage"))</c>. Fails if the client or the server has logged an error, or if they
/// disagree at the end.
/// </summary>
public sealed record PlaySession(string SavedGameName)
{
    public static PlaySession First => new("first");
    public static PlaySession New => new("new");
    public static PlaySession Middle => new("middle");
    public static PlaySession Late => new("late");

    /// <summary>Opens no window. This is faster, but screenshots then only show the interface.</summary>
    public PlaySession WithoutWindow => this with { IsDrawn = false };

    public bool IsDrawn { get; init; } = true;

    /// <summary>A code of two letters. Scripts can use the English names of buttons in any language.</summary>
    public string Language { get; init; } = "en";

    /// <summary>The folder where the game is saved for <c>./play --data</c>; null if it is not saved.</summary>
    public string DataFolder { get; init; }

    /// <summary>The data folder of another saved game, whose server this player joins.</summary>
    public string SharedServerFolder { get; init; }

    /// <summary>The time and time zone at the start. A game with a data folder uses those of the machine.</summary>
    public TestTime Time { get; init; }

    public void Run(Action<Driver> session)
    {
        var game = SavedGame.Get(SavedGameName);
        var server =
            DataFolder == null
                ? new(content: BuiltContent.Game, time: Time)
                : CreateServer(DataFolder, SharedServerFolder ?? DataFolder);
        using var pair = new ClientServerPair(server, IsDrawn, DataFolder, Language);
        game.Load(pair);
        var driver = new Driver(pair.StartGame()).WaitForIdle();
        session(driver);
        ConsistencyCheck.Check(pair);
        ThrowOnLoggedErrors(pair, [.. driver.AllowedErrors]);
        if (DataFolder != null)
            MoveClockPastSession(server);
    }

    /// <summary>
    /// Lets ./play continue on a later day if the session has run ahead of the real time. Otherwise all timers would
    /// stand still until then.
    /// </summary>
    static void MoveClockPastSession(InProcessServer server)
    {
        int days = (int)Math.Ceiling((server.Game.Now - DateTimeOffset.UtcNow).TotalDays);
        if (days <= 0)
            return;
        server.Store.Execute("UPDATE clock SET days_ahead = ?1", days);
        server.Store.Commit();
    }

    /// <summary>
    /// Creates a server that saves its data where ./play expects them. The clock of a new game starts one hour in the
    /// past, so that a short session does not run ahead of the real time.
    /// </summary>
    static InProcessServer CreateServer(string dataFolder, string serverFolder)
    {
        if (Directory.Exists(dataFolder) && Directory.EnumerateFileSystemEntries(dataFolder).Any())
            throw new PlayException($"{dataFolder} already contains other files. Choose an empty folder.");
        bool isNewGame = serverFolder == dataFolder;
        if (!isNewGame && !File.Exists(GetDatabasePath(serverFolder)))
            throw new PlayException($"There is no saved game in {serverFolder}.");
        Directory.CreateDirectory(Path.GetDirectoryName(GetDatabasePath(serverFolder)));
        var startTime = DateTimeOffset.UtcNow - (isNewGame ? TimeSpan.FromHours(1) : TimeSpan.Zero);
        return new(GetDatabasePath(serverFolder), BuiltContent.Game, time: new() { Now = startTime });
    }

    static string GetDatabasePath(string dataFolder) => Path.Combine(dataFolder, "server", "players.db");

    /// <summary>
    /// Throws if either side has logged an error. The server logs only problems, such as a request without a handler.
    /// </summary>
    public static void ThrowOnLoggedErrors(ClientServerPair pair, params string[] expectedErrors)
    {
        // A line of the client's log starts with "CATEGORY TYPE ".
        var clientErrors = pair.Log.Where(line => line.Split(' ', 3)[1] == nameof(LogType.ERROR));
        var errors = clientErrors
            .Select(line => $"The client has logged an error: {line}")
            .Concat(pair.Server.Log.Select(line => $"The server has logged: {line}"))
            .Where(line => !expectedErrors.Any(line.Contains))
            .Distinct()
            .ToArray();
        if (errors.Length > 0)
            throw new PlayException(string.Join('\n', errors));
    }
}
