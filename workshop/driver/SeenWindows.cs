namespace Korvo.Workshop;

using Korvo.Engine;

/// <summary>
/// Records which windows were ever opened by playing. The file artifacts/seen-windows.txt has a line for each, with the
/// first session that opened it. Delete the file to start again.
/// </summary>
public sealed class SeenWindows
{
    /// <summary>Windows that code opens directly, so that they are in no navigation graph.</summary>
    static readonly string[] WindowsOutsideGraphs = ["DialogWindow", "GdprPopupView", "UpdateAvailablePopupView"];

    static readonly string ContentFolder = ContentBuilder.Program.FindContentFolder();
    static readonly string RecordFile = Path.GetFullPath("../artifacts/seen-windows.txt", ContentFolder);

    readonly HashSet<string> _seenWindows = ReadSeenWindows();

    public static string[] AllWindows =>
        [
            .. Directory
                .GetFiles(Path.Combine(ContentFolder, "graphs"), "*.graph", SearchOption.AllDirectories)
                .SelectMany(File.ReadLines)
                .Select(line => line.Trim())
                .Where(line => line.StartsWith("views "))
                .SelectMany(line => line.Split(' ')[1..])
                .Concat(WindowsOutsideGraphs)
                .Distinct()
                .Order(),
        ];

    /// <summary>The windows that were never opened. Reads the file, because other processes add to it too.</summary>
    public string[] UnseenWindows => [.. AllWindows.Except(ReadSeenWindows())];

    /// <summary>Called in every frame, because some windows are only open for a moment.</summary>
    public void RecordVisibleWindows(string runName)
    {
        foreach (var view in View.All)
            if (view.IsVisible && _seenWindows.Add(view.ViewName))
                File.AppendAllText(RecordFile, $"{view.ViewName}: {runName}\n");
    }

    static HashSet<string> ReadSeenWindows() =>
        File.Exists(RecordFile) ? [.. File.ReadLines(RecordFile).Select(line => line.Split(':')[0])] : [];
}
