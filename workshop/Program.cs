/*
 * Turns a command line into one session. Main first takes the named options out of the arguments,
 * wherever they stand, and then checks what is left: the single word gallery, or a saved game with
 * an optional script. Errors that can be expected travel as exceptions to the one catch in Main,
 * which prints the message and returns 1. The gallery also returns 1 if it finds flaws.
 */
namespace Korvo.Workshop;

using System.Globalization;
using Korvo.Core;
using Korvo.Engine;

/// <summary>The program behind ./drive: runs a script in a saved game, or takes pictures of all windows.</summary>
public static class Program
{
    /// <summary>
    /// Must stand before Help, because static fields are initialized in the order of the text.
    /// Below it, the help would show an empty list.
    /// </summary>
    static readonly string GameList = string.Join(", ", SavedGame.Names);

    static readonly string Help = $"""
        ./drive GAME 'STEP; STEP; ...' [--data FOLDER [--beside FOLDER]]

        Plays a saved game ({GameList}), starting in the town. --data leaves it in that folder, so ./play --data can continue it.
        --beside plays a second player on the server of a game that was left in that folder.
        --language de plays in German; WHAT can still be in English.
        --start 2030-03-31T00:50 sets the time (UTC) at which the game starts, --zone Europe/Berlin the player's time zone.

        ./drive gallery --language de
        Takes pictures of all windows in that language and lists texts that are cut off or don't fit.

        {Script.Help}
        """;

    /// <summary>
    /// Only the first two characters of each code are kept, so a code like "de-DE" would be chosen
    /// with --language de.
    /// </summary>
    static readonly string[] Languages = [.. Localization.ALL_LANGUAGES.Values.Select(code => code[..2])];

    public static int Main(string[] args)
    {
        // Must be kept before SetOut below, or the results of the script would vanish together
        // with the client's logs.
        var output = Console.Out;
        if (args is [] or ["--help"])
        {
            output.WriteLine(Help);
            return 0;
        }
        Console.SetOut(TextWriter.Null); // The client logs a lot to the console. Its errors end the session anyway.
        try
        {
            // Each call of Take shortens args, so all options must be taken before the remaining
            // arguments are counted or matched.
            string language = Take("--language", "a language such as de") ?? "en";
            string data = Take("--data", "a folder");
            string beside = Take("--beside", "a folder");
            string start = Take("--start", "a time");
            string zone = Take("--zone", "a time zone");
            var time = ParseTime(start, zone);
            // The expression (start ?? zone) is null only if both are missing, so either option
            // alone is enough for the error.
            if (data != null && (start ?? zone) != null)
                throw new PlayException(
                    "--start and --zone don't work with --data, because ./play continues that game in real time."
                );
            if (!Languages.Contains(language))
                throw new PlayException(
                    $"There is no language \"{language}\". Use one of {string.Join(", ", Languages)}."
                );

            // Only the word alone means the gallery. With a script after it, it would be taken for
            // the name of a saved game.
            if (args is ["gallery"])
                return CheckGallery(language, output) ? 0 : 1;

            bool hasGameAndScript = args.Length is 1 or 2; // The script can be missing.
            // Steps without quotes arrive as separate arguments: late tap Storage gives three and
            // is refused. As && binds more tightly than ||, the second half means --beside without
            // --data.
            if (!hasGameAndScript || beside != null && data == null)
                throw new PlayException("Write all steps as one quoted argument. See ./drive --help.");
            // Without a script, a game that is to be left in a folder gets no steps at all.
            // Otherwise the session would do nothing visible, so it runs the step list.
            string defaultSteps = data == null ? "list" : "";
            var script = new Script(args.ElementAtOrDefault(1) ?? defaultSteps, output);

            using var screen = VirtualScreen.CreateIfNeeded();
            new PlaySession(args[0])
            {
                Language = language,
                Time = time,
                DataFolder = data == null ? null : Path.GetFullPath(data),
                SharedServerFolder = beside == null ? null : Path.GetFullPath(beside),
            }.Run(script.Run);
            return 0;
        }
        catch (Exception e)
            when (e
                    is PlayException
                        or TimeoutException
                        or ContentException
                        or WindowException
                        or IOException
                        or UnauthorizedAccessException
            )
        {
            // Exceptions of other types are not caught, so they end the program with their stack
            // trace.
            Console.Error.WriteLine(e.Message);
            return 1;
        }

        // Returns null if the option is missing, and throws if its value is missing or empty.
        // Otherwise it removes both from args: from late --data x list, it returns x and leaves
        // late list.
        string Take(string option, string what)
        {
            int at = Array.IndexOf(args, option);
            if (at < 0)
                return null;
            string value = args.ElementAtOrDefault(at + 1);
            if (string.IsNullOrEmpty(value))
                throw new PlayException($"{option} needs {what}. See ./drive --help.");
            args = [.. args[..at], .. args[(at + 2)..]];
            return value;
        }
    }

    static TestTime ParseTime(string startTime, string timeZone)
    {
        var now = new TestTime().Now;
        // A time without an offset is read as UTC, and one with an offset is converted:
        // 2030-03-31T02:50+02:00 becomes 00:50 UTC.
        const DateTimeStyles Greenwich = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;
        // Without a start time, nothing is parsed, and now keeps the default of TestTime.
        if (startTime != null && !DateTimeOffset.TryParse(startTime, CultureInfo.InvariantCulture, Greenwich, out now))
            throw new PlayException($"\"{startTime}\" isn't a valid time. Use something like 2030-03-31T00:50.");
        // A missing zone means UTC. An unknown one makes the search return false and ends in the
        // error below.
        return TimeZoneInfo.TryFindSystemTimeZoneById(timeZone ?? "UTC", out var found)
            ? new() { Now = now, Zone = found }
            : throw new PlayException($"There is no time zone \"{timeZone}\". Use something like Europe/Berlin.");
    }

    static bool CheckGallery(string language, TextWriter output)
    {
        // Stays false until the report has returned its result from inside the session.
        bool hasNoFlaws = false;
        using var screen = VirtualScreen.CreateIfNeeded();
        (PlaySession.Late with { Language = language }).Run(game =>
            hasNoFlaws = new GalleryReport(language, output).Run(game)
        );
        return hasNoFlaws;
    }
}
