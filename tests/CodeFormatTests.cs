/*
 * Fails when a source file breaks the formatting rules. One test runs CSharpier as a child process
 * and puts its error output into the failure message; the other reads the .xml templates itself
 * and lists the lines that are too long. Both work from Root, the folder above the content folder.
 */
namespace Korvo.Tests;

using System.Diagnostics;
using Korvo.ContentBuilder;

/// <summary>Checks how the source files are formatted.</summary>
public sealed class CodeFormatTests
{
    const int MaxLineLength = 160;
    static readonly string Root = Path.GetDirectoryName(Program.FindContentFolder());

    [Fact]
    public void All_code_is_formatted_by_CSharpier()
    {
        RunDotnet("tool", "restore");
        var (isFormatted, errors) = RunDotnet("csharpier", "check", ".", "--use-cache");
        Assert.True(isFormatted, $"To fix it, run: dotnet csharpier format .\n{errors}");
    }

    static (bool IsSuccess, string Errors) RunDotnet(params string[] arguments)
    {
        var start = new ProcessStartInfo("dotnet", arguments) { WorkingDirectory = Root, RedirectStandardError = true };
        // Tiered compilation would double the processor time of the formatter.
        start.Environment["DOTNET_TieredCompilation"] = "0";
        using var process = Process.Start(start);
        // Reading to the end before waiting for the exit matters: a process that fills the pipe
        // would block, and neither side would go on.
        string errors = process.StandardError.ReadToEnd();
        process.WaitForExit();
        return (process.ExitCode == 0, errors);
    }

    /// <summary>The formatter ignores the maximum line length for templates in .editorconfig.</summary>
    [Fact]
    public void Template_lines_do_not_exceed_the_maximum_length()
    {
        // Index counts from zero, so 1 is added to get the line number. A line of 160 characters
        // passes, one of 161 is listed.
        var tooLong =
            from path in Directory.EnumerateFiles(Root, "*", SearchOption.AllDirectories)
            let name = Path.GetRelativePath(Root, path).Replace('\\', '/')
            where
                Path.GetExtension(name) is ".xml"
                && !name.Split('/').Any(folder => folder is "bin" or "obj" or "artifacts")
            from line in File.ReadLines(path).Index()
            where line.Item.Length > MaxLineLength
            select $"{name}:{line.Index + 1} has {line.Item.Length} characters.";
        Assert.True(!tooLong.Any(), string.Join('\n', tooLong));
    }
}
