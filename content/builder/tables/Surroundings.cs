namespace Korvo.ContentBuilder.Tables;

using System.Text.RegularExpressions;
using Korvo.ContentBuilder.Models;

/// <summary>
/// What the tables name outside themselves. The game passes over what is missing there without a word.
/// </summary>
public sealed partial class Surroundings
{
    public static readonly IReadOnlyList<string> Sources =
    [
        "banners/*",
        "ui/*.svg",
        "ui/battle/emoticons/*.xml",
        "ui/campaign/fx/*.xml",
        "ui/rewards/chests/*.xml",
        "models/patterns/*.svg",
        "objects/effects/*.xml",
        "scenes/*",
        "config/start/CameraSettings.json",
        "graphs/*.graph",
        "sounds/*.sound",
        "tutorials/*.script",
    ];

    readonly IReadOnlyList<SourceFile> _files;

    public Surroundings(IReadOnlyList<SourceFile> files)
    {
        _files = files;
        // Banners are known by their folders, and all have the same files.
        Addresses =
        [
            .. files.Where(file => !file.IsIn("banners/")).Select(file => file.Name),
            .. ModelCatalog.All.Keys,
            .. ActivityArt.All.Keys,
        ];
        Sounds = [.. Names("sounds/", SoundHeading())];
        Messages = [.. Names("graphs/", Way())];
    }

    /// <summary>Pictures, templates and models.</summary>
    public HashSet<string> Addresses { get; }
    public HashSet<string> Sounds { get; }

    /// <summary>The messages that lead somewhere in the navigation graph.</summary>
    public HashSet<string> Messages { get; }

    public bool Has(string path) => _files.Any(file => file.Path == path);

    public string Read(string path) => _files.First(file => file.Path == path).ReadText();

    /// <summary>The last line with such a word, where one more of its kind belongs.</summary>
    public string LastPlace(string path, string word) =>
        $"content/{path}:{Array.FindLastIndex(Read(path).Split('\n'), line => line.Contains(word)) + 1}";

    IEnumerable<string> Names(string folder, Regex line) =>
        _files
            .Where(file => file.IsIn(folder))
            .SelectMany(file => line.Matches(file.ReadText()))
            .Select(match => match.Groups[1].Value);

    [GeneratedRegex(@"^(?:sound|loop|mix) ([^\s,]+)", RegexOptions.Multiline)]
    private static partial Regex SoundHeading();

    [GeneratedRegex(@"^ +(\S+) > ", RegexOptions.Multiline)]
    private static partial Regex Way();
}
