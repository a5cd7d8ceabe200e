namespace Korvo.Workshop;

using Korvo.Engine;

/// <summary>
/// The windows that a player has come to see by acting, over all runs of this checkout: artifacts/seen-windows.txt has
/// a line for each, with the first who saw it. Delete it to begin anew.
/// </summary>
public sealed class SeenWindows
{
    /// <summary>No graph names them: they are opened by code.</summary>
    static readonly string[] Others = ["DialogWindow", "GdprPopupView", "UpdateAvailablePopupView"];

    static readonly string Sources = ContentBuilder.Program.FindSources();
    static readonly string File = Path.GetFullPath("../artifacts/seen-windows.txt", Sources);

    readonly HashSet<string> _seen = ReadSeen();

    /// <summary>Every window that there is.</summary>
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

    /// <summary>Those that nobody has seen yet; others may be looking at the same time.</summary>
    public string[] Missing => [.. AllWindows.Except(ReadSeen())];

    /// <summary>Called in every frame, since some windows open for a moment only.</summary>
    public void Record(string by)
    {
        foreach (var view in View.Live)
            if (view.IsVisible && _seen.Add(view.ViewName))
                System.IO.File.AppendAllText(File, $"{view.ViewName}: {by}\n");
    }

    static HashSet<string> ReadSeen() =>
        System.IO.File.Exists(File) ? [.. System.IO.File.ReadLines(File).Select(line => line.Split(':')[0])] : [];
}
