namespace Korvo.Engine;

using System.Collections.Concurrent;

/// <summary>The styles and built-in pictures that widgets name. Loaded once, before the first window.</summary>
public static class Skin
{
    /// <summary>Shown for every picture that is missing.</summary>
    public const string MissingPicture = "image_not_found";

    static readonly Dictionary<string, string> Files = [];
    static readonly ConcurrentDictionary<string, Sprite> Pictures = []; // templates are read on other threads too

    static string _folder;

    public static StyleSheet Styles { get; private set; } = new();
    public static IEnumerable<string> PictureNames => Files.Keys;

    /// <summary>
    /// Reads all styles (*.style) of a folder and its subfolders, and finds the pictures there (svg, png, jpg), which
    /// are named like their files. Without a folder it is the one beside the program.
    /// </summary>
    public static void Load(string folder = null)
    {
        folder ??= Path.Combine(AppContext.BaseDirectory, "ui");
        if (folder == _folder)
            return;
        _folder = folder;
        var styles = new StyleSheet();
        Files.Clear();
        Pictures.Clear();
        var files = Directory.GetFiles(folder, "*", SearchOption.AllDirectories);
        foreach (string file in files.Order(StringComparer.Ordinal))
            switch (Path.GetExtension(file))
            {
                case ".style":
                    styles.Read(Path.GetRelativePath(folder, file), File.ReadAllText(file));
                    break;
                case ".svg" or ".png" or ".jpg":
                    Files[Path.GetFileNameWithoutExtension(file)] = file;
                    break;
            }
        Styles = styles;
    }

    public static bool HasPicture(string name) => Files.ContainsKey(name);

    /// <summary>A built-in picture, read when it is first asked for; or the one that stands for missing ones.</summary>
    public static Sprite Picture(string name)
    {
        if (Pictures.TryGetValue(name, out var sprite))
            return sprite;
        if (Files.TryGetValue(name, out string file))
            sprite = Sprite.Load(name, File.ReadAllBytes(file));
        if (sprite != null)
            return Pictures[name] = sprite;
        Faults.Missing($"There is no picture \"{name}\", or it cannot be read.");
        return name == MissingPicture ? null : Picture(MissingPicture);
    }

    /// <summary>A style, or null with one report if there is none of that name.</summary>
    public static Style Style(string name)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        if (Styles.Find(name) is { } style)
            return style;
        Faults.Missing($"There is no style \"{name}\".");
        return null;
    }
}
