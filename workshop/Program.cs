namespace Korvo.Workshop;

using System.Globalization;
using Korvo.Core;
using Korvo.Engine;

/// <summary>./drive: plays a saved game by a script.</summary>
public static class Program
{
    static readonly string Games = string.Join(", ", SavedGame.Names);

    static readonly string Help = $"""
        ./drive GAME 'STEP; STEP; ...' [--data FOLDER [--beside FOLDER]]

        Plays a saved game ({Games}) from the town on. With --data it is left there for ./play --data.
        With --beside it is that of one more player on the server of a game that was left there.
        With --language de it is played in that language; WHAT may be said in English all the same.
        With --start 2030-03-31T00:50 it begins at that time, in Greenwich, and with --zone Europe/Berlin the player lives there.

        ./drive gallery --language de
        Takes pictures of all windows in that language, and lists the texts that are cut or do not fit.

        {Script.Help}
        """;

    static readonly string[] Languages = [.. Localization.ALL_LANGUAGES.Values.Select(code => code[..2])];

    public static int Main(string[] args)
    {
        var output = Console.Out;
        if (args is [] or ["--help"])
        {
            output.WriteLine(Help);
            return 0;
        }
        Console.SetOut(TextWriter.Null); // The client's own console says much, and its errors end the walk anyway.
        try
        {
            string language = Take("--language", "the first letters of a language") ?? "en";
            string data = Take("--data", "a folder");
            string beside = Take("--beside", "a folder");
            string start = Take("--start", "a time");
            string zone = Take("--zone", "a time zone");
            var time = ParseTime(start, zone);
            if (data != null && (start ?? zone) != null)
                throw new PlayException(
                    "What ./play goes on with is played here and now: --data has no --start or --zone."
                );
            if (!Languages.Contains(language))
                throw new PlayException(
                    $"There is no language \"{language}\"; there are {string.Join(", ", Languages)}."
                );
            if (args is ["gallery"])
                return CheckGallery(language, output) ? 0 : 1;
            if (args is not [var game, .. { Length: < 2 } steps] || beside != null && data == null)
                throw new PlayException("Write the steps as one text in quotes; see ./drive --help.");
            var script = new Script(steps.FirstOrDefault() ?? (data == null ? "list" : ""), output);
            using var screen = VirtualScreen.CreateIfNeeded();
            new PlaySession(game)
            {
                Language = language,
                Time = time,
                Data = data == null ? null : Path.GetFullPath(data),
                Beside = beside == null ? null : Path.GetFullPath(beside),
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
            Console.Error.WriteLine(e.Message);
            return 1;
        }

        string Take(string option, string what)
        {
            int at = Array.IndexOf(args, option);
            if (at < 0)
                return null;
            string value = args.ElementAtOrDefault(at + 1);
            if (string.IsNullOrEmpty(value))
                throw new PlayException($"{option} needs {what}; see ./drive --help.");
            args = [.. args[..at], .. args[(at + 2)..]];
            return value;
        }
    }

    static TestTime ParseTime(string start, string zone)
    {
        var now = new TestTime().Now;
        const DateTimeStyles Greenwich = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;
        if (start != null && !DateTimeOffset.TryParse(start, CultureInfo.InvariantCulture, Greenwich, out now))
            throw new PlayException($"\"{start}\" is no time such as 2030-03-31T00:50.");
        return TimeZoneInfo.TryFindSystemTimeZoneById(zone ?? "UTC", out var found)
            ? new() { Now = now, Zone = found }
            : throw new PlayException($"There is no time zone \"{zone}\" such as Europe/Berlin.");
    }

    static bool CheckGallery(string language, TextWriter output)
    {
        bool isWell = false;
        using var screen = VirtualScreen.CreateIfNeeded();
        (PlaySession.Late with { Language = language }).Run(game =>
            isWell = new GalleryReport(language, output).Run(game)
        );
        return isWell;
    }
}
