namespace Korvo.ContentBuilder.Texts;

using System.Text.RegularExpressions;
using Korvo.Engine;
using Korvo.Protocol;

/// <summary>
/// Joins the texts below content/texts into one table for each language that the game offers: the files below texts/en
/// become "en-locale". What a language lacks is in English. The content server has the same tables, which also mend the
/// texts of an older program.
/// </summary>
public sealed partial class TextsStep : IContentStep
{
    const string English = "en";

    /// <summary>The languages that the client offers, by their first letters.</summary>
    public static readonly string[] Languages =
    [
        "ru",
        English,
        "es",
        "fr",
        "de",
        "pt",
        "pl",
        "uk",
        "tr",
        "cs",
        "it",
        "ko",
    ];

    public IReadOnlyList<string> Sources { get; } = ["texts/*"];

    public void Build(IReadOnlyList<SourceFile> sources, ContentOutput output)
    {
        var written = sources.GroupBy(x => x.Path.Split('/')[1]).ToDictionary(x => x.Key, Join);
        var tables = Languages.ToDictionary(
            letters => letters,
            letters => Write(letters, written[English], written.GetValueOrDefault(letters))
        );
        foreach (var (letters, table) in tables)
        {
            output.Add($"texts/{letters}-locale.json", table);
            output.Add($"server/loc/{letters}.json", table);
        }
        string version = Builder.Hash(tables.Values)[..12];
        // The client expects a downloaded table beside its own, and fetches one only if the server's version is another
        // than the program's.
        output.Add("texts/version-locale.txt", "program-" + version);
        output.Add("server/loc/version", version);
    }

    static SortedDictionary<string, string> Join(IEnumerable<SourceFile> files)
    {
        var texts = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (var file in files)
        foreach (var (key, text) in TextFile.Read(file))
            if (!texts.TryAdd(key, text))
                throw new ContentException($"content/{file.Path}: There are two texts for \"{key}\".");
        return texts;
    }

    static string Write(
        string letters,
        SortedDictionary<string, string> english,
        SortedDictionary<string, string> own
    ) =>
        Json.Write(
            new
            {
                Dict = english.Select(x => new
                {
                    x.Key,
                    Value = own?.GetValueOrDefault(x.Key) is { } text ? Typeset(letters, text) : x.Value,
                }),
            }
        );

    /// <summary>No line ends with a word of one letter ("w", "i") in Polish and Czech: a fixed blank follows it.</summary>
    internal static string Typeset(string letters, string text) =>
        letters is "pl" or "cs" ? WordOfOneLetter().Replace(text, "$1\u00A0") : text;

    [GeneratedRegex(@"(?<=^|[\s(„])(\p{L}) (?=\S)")]
    private static partial Regex WordOfOneLetter();
}
