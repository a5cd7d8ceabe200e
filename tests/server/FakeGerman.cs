namespace Korvo.Tests.Server;

using System.Text.RegularExpressions;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>A fake language in which each letter is an "ä", so that tests find all remaining English words.</summary>
static partial class FakeGerman
{
    static readonly Lazy<GameContent> LoadedContent = new(() =>
    {
        string folder = Directory.CreateTempSubdirectory("korvo-german-").FullName;
        AppDomain.CurrentDomain.ProcessExit += (_, _) => Directory.Delete(folder, true);
        Directory.CreateDirectory(Path.Combine(folder, "loc"));
        string english = File.ReadAllText(Path.Combine(BuiltContent.Folder, "server", "loc", "en.json"));
        File.WriteAllText(Path.Combine(folder, "loc", "en.json"), english);
        File.WriteAllText(
            Path.Combine(folder, "loc", "de.json"),
            ValueRegex().Replace(english, text => PartRegex().Replace(text.Value, Translate))
        );
        return new(
            BuiltContent.Game.ConfigurationJson,
            Json.Write(BuiltContent.Game.CreateNewPlayer()),
            Json.Write(BuiltContent.Game.Tables),
            folder
        );
    });

    /// <summary>The game's content, with this language instead of German.</summary>
    public static GameContent Game => LoadedContent.Value;

    public static bool IsFakeGerman(string text) => text.Contains('ä') && !text.Any(char.IsAsciiLetter);

    [GeneratedRegex("""(?<="Value":")([^"\\]|\\.)*""")]
    private static partial Regex ValueRegex();

    [GeneratedRegex("""\\.|<[^>]*>|\{[^}]*\}|[A-Za-z]""")]
    private static partial Regex PartRegex();

    /// <summary>Keeps tags and placeholders, except the words that depend on a number.</summary>
    static string Translate(Match part) =>
        part.Value switch
        {
            [_] => "ä",
            var place when place.Contains('|') => place[..(place.IndexOf(':') + 1)] + "ä|ä}",
            var mark => mark,
        };
}
