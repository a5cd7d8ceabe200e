/*
 * Turns the program's arguments into settings that only this class can change. Parse starts from
 * the defaults, handles the two switches itself and hands every other name with its value to
 * SetOption. The first error ends parsing, so a caller gets either complete options or null with a
 * message. If an option is repeated, the last value wins.
 */
namespace Korvo.Desktop;

using System.Globalization;

/// <summary>The command-line options of the game.</summary>
public sealed class CommandLineOptions
{
    public const string Help = """
        Korvo. Run it without options to play.
          --server URL      play on this server instead of the game's own
          --data FOLDER     where to keep your saved game and settings
          --size WxH        the window's size, e.g. 1920x1080
          --test-realm      turn on the testers' commands on the game's own server
          --no-tutorial     start new players without the tutorial
          --events FILE     log every statistics event to this file
          --picture FILE    save a picture of the town and quit
          --content FOLDER  the game's content
          --help            show this help
        """;

    /// <summary>
    /// Stays null unless the option is given, as do the event and picture files.
    /// </summary>
    public string ServerUrl { get; private set; }
    /// <summary>
    /// DoNotVerify returns the path even if the folder doesn't exist yet. Otherwise the result
    /// could be empty, and the data folder would become relative to the current directory.
    /// </summary>
    public string DataFolder { get; private set; } =
        Path.Combine(
            Environment.GetFolderPath(
                Environment.SpecialFolder.LocalApplicationData,
                Environment.SpecialFolderOption.DoNotVerify
            ),
            "korvo"
        );
    public string EventFile { get; private set; }
    public string PictureFile { get; private set; }

    /// <summary>The folder of the content: next to the program, or where a developer's build has put it.</summary>
    public string ContentFolder { get; private set; } =
        AppContext.GetData("Korvo.Content") as string ?? Path.Combine(AppContext.BaseDirectory, "content");
    public bool IsTestRealm { get; private set; }
    public bool HasTutorial { get; private set; } = true;
    public int Width { get; private set; } = 1280;
    public int Height { get; private set; } = 720;

    /// <returns>Null if the arguments are invalid. The error is then a sentence for the player.</returns>
    public static CommandLineOptions Parse(string[] arguments, out string error)
    {
        var options = new CommandLineOptions();
        error = null;
        for (int i = 0; i < arguments.Length; i++)
        {
            if (arguments[i] == "--test-realm")
            {
                options.IsTestRealm = true;
                continue;
            }
            if (arguments[i] == "--no-tutorial")
            {
                options.HasTutorial = false;
                continue;
            }
            // Everything but the switches takes the next argument as its value, and the extra
            // increment of i skips it. For "--size 800x600", i goes from 0 to 1 here and to 2 in
            // the loop.
            string name = arguments[i];
            string value = i + 1 < arguments.Length ? arguments[++i] : null;
            // A last argument without a value ends here before its name is checked, hence the
            // message that covers both cases. An unknown name with a value gets its error from
            // SetOption.
            error = string.IsNullOrEmpty(value)
                ? $"{name} needs a value, or isn't a known option."
                : options.SetOption(name, value);
            if (error != null)
                return null;
        }
        return options;
    }

    /// <summary>
    /// Returns null on success, or else the sentence that Parse passes on as its error.
    /// </summary>
    string SetOption(string name, string value)
    {
        switch (name)
        {
            case "--server" when Uri.TryCreate(value, UriKind.Absolute, out var url) && url.Scheme is "http" or "https":
                ServerUrl = value.TrimEnd('/');
                return null;
            case "--server":
                return $"\"{value}\" isn't a server address. Use something like http://127.0.0.1:9095.";
            case "--data":
                // Relative paths are resolved against the current directory now, so a later change
                // of directory doesn't move them.
                DataFolder = Path.GetFullPath(value);
                return null;
            case "--events":
                EventFile = Path.GetFullPath(value);
                return null;
            case "--picture":
                PictureFile = Path.GetFullPath(value);
                return null;
            case "--content":
                ContentFolder = Path.GetFullPath(value);
                return null;
            case "--size":
                // Needs exactly two parts around a lowercase x, so "1920" and "1x2x3" are refused.
                // Both numbers are checked before either property changes.
                if (
                    value.Split('x') is not [var width, var height]
                    || !TryParseSize(width, out int w)
                    || !TryParseSize(height, out int h)
                )
                    return $"\"{value}\" isn't a valid size. Use something like 1920x1080.";
                Width = w;
                Height = h;
                return null;
            default:
                return $"There is no option {name}.";
        }
    }

    /// <summary>
    /// NumberStyles.None allows digits only, without signs or spaces, and a number too large for an
    /// int fails as well. Both limits are included: 320 passes, 319 doesn't.
    /// </summary>
    static bool TryParseSize(string text, out int size) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out size) && size is >= 320 and <= 16384;
}
