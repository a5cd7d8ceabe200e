/*
 * Checks that names in the Markdown pages still occur in the sources. It collects the words of all
 * source files into one set, then looks up each name that the pages show as inline code.
 */
namespace Korvo.Tests.Content;

using System.Text.RegularExpressions;
using Korvo.Tests.UI;

public partial class DocsTests
{
    static readonly string Root = Path.GetFullPath(Path.Combine(SourceContent.Folder, ".."));

    [GeneratedRegex(@"\w+")]
    private static partial Regex Word { get; }

    /// <summary>Inline code that is one name with several capitals. It may have a prefix, such as `*` or a type.</summary>
    [GeneratedRegex(@"`\*?(?:\w+\.)*([A-Z][a-z0-9]+[A-Z]\w*)`")]
    private static partial Regex Name { get; }

    [Fact]
    public void Names_in_the_docs_exist()
    {
        string[] projects =
        [
            "engine",
            "protocol",
            "client",
            "server",
            "content",
            "desktop",
            "workshop",
            "tests",
            "bench",
        ];
        string[] kinds = ["*.cs", "*.xml", "*.graph", "*.script"];
        var sources =
            from project in projects
            from kind in kinds
            from file in Directory.EnumerateFiles(Path.Combine(Root, project), kind, SearchOption.AllDirectories)
            select File.ReadAllText(file);
        // A name counts as known wherever it stands as a whole word, even in a comment or a
        // string. The set makes each lookup cheap.
        var known = sources.SelectMany(text => Word.Matches(text).Select(word => word.Value)).ToHashSet();

        var pages = Directory
            .GetFiles(Path.Combine(Root, "docs"), "*.md")
            .Concat(Directory.GetFiles(SourceContent.Folder, "README.md", SearchOption.AllDirectories))
            .Append(Path.Combine(Root, "README.md"));

        // Only the last part of a dotted name is looked up: `Json.ReadAll` needs the word ReadAll,
        // whatever its prefix. The query lists page and name, so one failure shows all.
        Assert.Empty(
            from page in pages
            from name in Name.Matches(File.ReadAllText(page))
            where !known.Contains(name.Groups[1].Value)
            select $"{Path.GetRelativePath(Root, page)}: {name}"
        );
    }
}
