/*
 * Runs one build from the command line and turns the result into an exit code. Main takes the
 * output folder from the arguments, gets the source folder from FindContentFolder, and hands both
 * to ContentPipeline.
 */
namespace Korvo.ContentBuilder;

using System.Diagnostics;
using Korvo.Engine;

/// <summary>Builds the game's content: dotnet run --project content -- --out FOLDER</summary>
public static class Program
{
    public static int Main(string[] args)
    {
        if (args is not ["--out", var output])
        {
            Console.Error.WriteLine("Builds the game's content. Usage: dotnet run --project content -- --out FOLDER");
            return 2;
        }
        var watch = Stopwatch.StartNew();
        try
        {
            bool changed = new ContentPipeline(FindContentFolder(), Path.GetFullPath(output)).Build();
            Console.WriteLine(
                changed ? $"Content built in {watch.Elapsed.TotalSeconds:0.0} s." : "Content is up to date."
            );
            // Up-to-date content is also a success, so 0 does not tell whether anything was
            // written.
            return 0;
        }
        catch (ContentException e)
        {
            // Only a ContentException is reduced to its message. Other exceptions are not caught
            // here.
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }

    /// <summary>Finds the folder content/ of the repository in which this program was built.</summary>
    public static string FindContentFolder()
    {
        // Starts at the program's own folder, so the current directory does not matter.
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
            if (File.Exists(Path.Combine(folder.FullName, "content", "packs.txt")))
                return Path.Combine(folder.FullName, "content");
        throw new ContentException("Cannot find content/packs.txt in any folder above the program.");
    }
}
