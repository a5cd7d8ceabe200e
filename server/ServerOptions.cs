/*
 * Turns the command line into settings for the rest of the program. Parse starts with the defaults
 * and takes arguments from a queue, so an option gets its value by removing the next entry. The
 * setters are private, so the options stay as Parse returned them.
 */
namespace Korvo.LocalServer;

/// <summary>The command-line options of the server.</summary>
public sealed class ServerOptions
{
    public const string Help = """
        Korvo's local game server. It only accepts connections from this machine.
          --port N         the port to listen on (default 9095; 0 for any free port)
          --data FOLDER    where to keep the saved games
          --content FOLDER the game's files
          --test-realm     turn on the testers' commands
          --no-tutorial    start new players without the tutorial
          --attached       quit when standard input is closed, which happens when the parent process ends
        """;

    public int Port { get; private set; } = 9095;
    /// <summary>
    /// DoNotVerify gives the path even if the folder doesn't exist yet. Otherwise the result could
    /// be empty and the data folder relative to the working directory.
    /// </summary>
    public string DataFolder { get; private set; } =
        Path.Combine(
            Environment.GetFolderPath(
                Environment.SpecialFolder.LocalApplicationData,
                Environment.SpecialFolderOption.DoNotVerify
            ),
            "korvo",
            "server"
        );
    public string? ContentFolder { get; private set; }
    public bool ExitsWithParent { get; private set; }
    public bool IsTestRealm { get; private set; }
    public bool HasTutorial { get; private set; } = true;

    /// <returns>Null if the arguments are invalid.</returns>
    public static ServerOptions? Parse(string[] arguments)
    {
        var options = new ServerOptions();
        var remaining = new Queue<string>(arguments);
        while (remaining.TryDequeue(out var name))
        {
            // Flags are matched before a value is taken, or they would swallow the next argument.
            // A port such as 70000 doesn't fit a ushort, so it falls through to the last branch
            // and makes everything invalid. A repeated option keeps its last value.
            if (name == "--attached")
                options.ExitsWithParent = true;
            else if (name == "--test-realm")
                options.IsTestRealm = true;
            else if (name == "--no-tutorial")
                options.HasTutorial = false;
            else if (!remaining.TryDequeue(out var value))
                return null;
            else if (name == "--port" && ushort.TryParse(value, out ushort port))
                options.Port = port;
            else if (name == "--data")
                options.DataFolder = value;
            else if (name == "--content")
                options.ContentFolder = value;
            else
                return null;
        }
        return options;
    }
}
