namespace Korvo.Engine;

using System.Collections.Concurrent;

/// <summary>
/// The styles and built-in images that templates refer to by name. Loaded once, before the first window opens.
/// </summary>
public static class UiTheme
{
    /// <summary>Shown instead of an image that is missing.</summary>
    public const string MissingPicture = "image_not_found";

    static readonly Dictionary<string, string> Files = [];
    static readonly ConcurrentDictionary<string, Sprite> Pictures = []; // Templates are also loaded on other threads.

    static string _folder;

    public static StyleSheet Styles { get; private set; } = new();
    public static IEnumerable<string> PictureNames => Files.Keys;

    /// <summary>
    /// Reads all styles (*.style) in a folder and its subfolders, and finds the images there (svg, png, jpg). An image
    /// has the name of its file. The default is the folder "ui" beside the program.
    /// </summary>
    public static void Load(string folder = null)
    {
        folder ??= Path.Combine(AppContext.BaseDirectory, "ui");
        if (folder == _folder)
            return;

        var styles = new StyleSheet();
        Files.Clear();
        Pictures.Clear();
        var files = Directory.GetFiles(folder, "*", SearchOption.AllDirectories);
        foreach (string file in files.Order(StringComparer.Ordinal))
        {
            switch (Path.GetExtension(file))
            {
                case ".style":
                    styles.AddFile(Path.GetRelativePath(folder, file), File.ReadAllText(file));
                    break;
                case ".svg" or ".png" or ".jpg":
                    Files[Path.GetFileNameWithoutExtension(file)] = file;
                    break;
            }
        }
        Styles = styles;
        _folder = folder;
    }

    public static bool HasPicture(string name) => Files.ContainsKey(name);

    /// <summary>
    /// A built-in image, loaded on first use. If the file is missing, reports this and returns a placeholder, or null
    /// without one.
    /// </summary>
    public static Sprite GetPicture(string name)
    {
        if (Pictures.TryGetValue(name, out var sprite))
            return sprite;
        if (Files.TryGetValue(name, out string file))
            sprite = Sprite.Load(name, File.ReadAllBytes(file));
        if (sprite == null)
        {
            Faults.ReportMissing($"There is no picture \"{name}\", or it cannot be read.");
            sprite = name == MissingPicture ? null : GetPicture(MissingPicture);
        }
        Pictures[name] = sprite;
        return sprite;
    }

    /// <summary>Null if there is no style with this name, which is reported once.</summary>
    public static Style FindStyle(string name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        if (Styles.Find(name) is { } style)
            return style;
        Faults.ReportMissing($"There is no style \"{name}\".");
        return null;
    }
}
