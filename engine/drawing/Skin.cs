namespace Korvo.Engine;

/// <summary>The styles and built-in pictures that widgets name. Loaded once, before the first window.</summary>
public static class Skin
{
    /// <summary>Shown for every picture that is missing.</summary>
    public const string MissingPicture = "image_not_found";

    static readonly Dictionary<string, Sprite> Pictures = [];
    static readonly HashSet<string> Missed = [];

    public static StyleSheet Styles { get; private set; } = new();
    public static IEnumerable<string> PictureNames => Pictures.Keys;

    /// <summary>
    /// Reads all styles (*.style) and pictures (*.svg, *.png) of a folder and its subfolders; pictures are named like their files.
    /// Without a folder it is the one beside the program.
    /// </summary>
    public static void Load(string folder = null)
    {
        folder ??= Path.Combine(AppContext.BaseDirectory, "ui");
        var styles = new StyleSheet();
        foreach (string file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            switch (Path.GetExtension(file))
            {
                case ".style": styles.Read(Path.GetRelativePath(folder, file), File.ReadAllText(file)); break;
                case ".svg" or ".png": AddPicture(Path.GetFileNameWithoutExtension(file), File.ReadAllBytes(file)); break;
            }
        Styles = styles;
        Missed.Clear();
    }

    static void AddPicture(string name, byte[] data)
    {
        if (Sprite.Load(name, data) is { } sprite) Pictures[name] = sprite;
        else Faults.Report(new InvalidDataException($"The picture \"{name}\" cannot be read."));
    }

    public static bool HasPicture(string name) => Pictures.ContainsKey(name);

    /// <summary>A built-in picture, or the one that stands for missing ones.</summary>
    public static Sprite Picture(string name)
    {
        if (Pictures.TryGetValue(name, out var sprite)) return sprite;
        Complain("picture", name);
        return Pictures.GetValueOrDefault(MissingPicture);
    }

    /// <summary>A style, or null with one report if there is none of that name.</summary>
    public static Style Style(string name)
    {
        if (string.IsNullOrEmpty(name)) return null;
        if (Styles.Find(name) is { } style) return style;
        Complain("style", name);
        return null;
    }

    static void Complain(string kind, string name)
    {
        if (Missed.Add(kind + name)) Faults.Report(new KeyNotFoundException($"There is no {kind} \"{name}\"."));
    }
}
