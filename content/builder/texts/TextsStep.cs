namespace Korvo.ContentBuilder.Texts;

using System.Text.RegularExpressions;
using Korvo.Engine;
using Korvo.Protocol;

/// <summary>
/// Joins the texts below content/texts to one table for each language of the game: the files below texts/en become
/// "en-locale". Missing translations are in English. The content server has the same tables, with which it also
/// corrects the texts of older programs.
/// </summary>
public sealed partial class TextsStep : IContentStep
{
    const string English = "en";

    /// <summary>The codes of the languages that players can choose.</summary>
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
        var written = sources.GroupBy(x => x.Path.Split('/')[1]).ToDictionary(x => x.Key, ReadTexts);
        var tables = Languages.ToDictionary(
            letters => letters,
            letters => WriteTable(letters, written[English], written.GetValueOrDefault(letters))
        );
        foreach (var (letters, table) in tables)
        {
            output.AddFile($"texts/{letters}-locale.json", table);
            output.AddFile($"server/loc/{letters}.json", table);
        }
        string version = ContentPipeline.ComputeHash(tables.Values)[..12];
        // The client expects downloaded texts, and reports an error without them. It only downloads them if the versions
        // of the server and the program differ, which the prefix ensures.
        output.AddFile("texts/version-locale.txt", "program-" + version);
        output.AddFile("server/loc/version", version);
    }

    static SortedDictionary<string, string> ReadTexts(IEnumerable<SourceFile> files)
    {
        var texts = new SortedDictionary<string, string>(StringComparer.Ordinal);
        foreach (var file in files)
        foreach (var (key, text) in TextFile.Read(file))
            if (!texts.TryAdd(key, text))
                throw new ContentException($"content/{file.Path}: Duplicate text \"{key}\".");
        return texts;
    }

    static string WriteTable(
        string language,
        SortedDictionary<string, string> english,
        SortedDictionary<string, string> translated
    ) =>
        Json.Write(
            new
            {
                Dict = english.Select(x => new
                {
                    x.Key,
                    Value = translated?.GetValueOrDefault(x.Key) is { } text
                        ? AddNonBreakingSpaces(language, text)
                        : x.Value,
                }),
            }
        );

    /// <summary>In Polish and Czech, a word of one letter must not end a line, so it gets a fixed space.</summary>
    internal static string AddNonBreakingSpaces(string language, string text) =>
        language is "pl" or "cs" ? SingleLetterWordRegex().Replace(text, "$1\u00A0") : text;

    [GeneratedRegex(@"(?<=^|[\s(„])(\p{L}) (?=\S)")]
    private static partial Regex SingleLetterWordRegex();
}
