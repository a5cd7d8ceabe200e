namespace Korvo.ContentBuilder.Tables;

using System.Text.RegularExpressions;
using Korvo.ContentBuilder.Models;

/// <summary>
/// The content outside the tables to which they refer. The builder checks it, because the game silently ignores missing
/// content.
/// </summary>
public sealed partial class ContentIndex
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

    public ContentIndex(IReadOnlyList<SourceFile> files)
    {
        _files = files;
        // The files in the folders of banners all have the same names.
        Addresses =
        [
            .. files.Where(file => !file.IsIn("banners/")).Select(file => file.Name),
            .. ModelCatalog.All.Keys,
            .. ActivityPictures.All.Keys,
        ];
        Sounds = [.. FindNames("sounds/", SoundHeadingRegex())];
        NavigationMessages = [.. FindNames("graphs/", RouteMessageRegex())];
    }

    /// <summary>The addresses of all pictures, templates and models.</summary>
    public HashSet<string> Addresses { get; }
    public HashSet<string> Sounds { get; }

    /// <summary>The messages that open something in the navigation graph.</summary>
    public HashSet<string> NavigationMessages { get; }

    public bool FileExists(string path) => _files.Any(file => file.Path == path);

    public string ReadFile(string path) => _files.First(file => file.Path == path).ReadText();

    /// <summary>Returns the location of the last line with this text. Errors suggest to add a line there.</summary>
    public string FindLastLineLocation(string path, string text) =>
        $"content/{path}:{Array.FindLastIndex(ReadFile(path).Split('\n'), line => line.Contains(text)) + 1}";

    IEnumerable<string> FindNames(string folder, Regex line) =>
        _files
            .Where(file => file.IsIn(folder))
            .SelectMany(file => line.Matches(file.ReadText()))
            .Select(match => match.Groups[1].Value);

    [GeneratedRegex(@"^(?:sound|loop|mix) ([^\s,]+)", RegexOptions.Multiline)]
    private static partial Regex SoundHeadingRegex();

    [GeneratedRegex(@"^ +(\S+) > ", RegexOptions.Multiline)]
    private static partial Regex RouteMessageRegex();
}
