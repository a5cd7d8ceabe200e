namespace Korvo.Workshop;

using Korvo.Engine;

/// <summary>
/// Records which windows were ever opened by playing. The file artifacts/seen-windows.txt has a line for each, with the
/// first session that opened it. Delete the file to start again.
/// </summary>
public sealed class SeenWindows
{
    /// <summary>Windows that code opens directly, so that they are in no navigation graph.</summary>
    static readonly string[] Others = ["DialogWindow", "GdprPopupView", "UpdateAvailablePopupView"];

    static readonly string Sources = ContentBuilder.Program.FindContentFolder();
    static readonly string File = Path.GetFullPath("../artifacts/seen-windows.txt", Sources);

    readonly HashSet<string> _seen = ReadSeenWindows();

    public static string[] AllWindows =>
        [
            .. Directory
                .GetFiles(Path.Combine(Sources, "graphs"), "*.graph", SearchOption.AllDirectories)
                .SelectMany(System.IO.File.ReadLines)
                .Select(line => line.Trim())
                .Where(line => line.StartsWith("views "))
                .SelectMany(line => line.Split(' ')[1..])
                .Concat(Others)
                .Distinct()
                .Order(),
        ];

    /// <summary>The windows that were never opened. Other processes may have added some, so reads the file.</summary>
    public string[] Missing => [.. AllWindows.Except(ReadSeenWindows())];

    /// <summary>Called in every frame, because some windows are only open for a moment.</summary>
    public void RecordVisibleWindows(string runName)
    {
        foreach (var view in View.All)
            if (view.IsVisible && _seen.Add(view.ViewName))
                System.IO.File.AppendAllText(File, $"{view.ViewName}: {runName}\n");
    }

    static HashSet<string> ReadSeenWindows() =>
        System.IO.File.Exists(File) ? [.. System.IO.File.ReadLines(File).Select(line => line.Split(':')[0])] : [];
}
