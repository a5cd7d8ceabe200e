/*
 * Searches the folder above the sources for .xml files and fails with a list of the lines that
 * have more than 160 characters.
 */
namespace Korvo.Tests;

using Korvo.ContentBuilder;

/// <summary>The one rule of .editorconfig that no formatter keeps: C# has its own, see <c>./test</c>.</summary>
public sealed class LineLengthTests
{
    const int Longest = 160;

    [Fact]
    public void Lines_of_templates_can_be_read_without_scrolling()
    {
        string root = Path.GetDirectoryName(Program.FindSources());
        // The name gets forward slashes first, so that splitting it at '/' also finds the bin, obj
        // and artifacts folders on Windows.
        var tooLong =
            from path in Directory.EnumerateFiles(root, "*", SearchOption.AllDirectories)
            let name = Path.GetRelativePath(root, path).Replace('\\', '/')
            where
                Path.GetExtension(name) is ".xml"
                && !name.Split('/').Any(folder => folder is "bin" or "obj" or "artifacts")
            from line in File.ReadLines(path).Index()
            where line.Item.Length > Longest
            select $"{name}:{line.Index + 1} has {line.Item.Length} characters.";
        Assert.True(!tooLong.Any(), string.Join('\n', tooLong));
    }
}
