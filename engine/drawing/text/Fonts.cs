namespace Korvo.Engine;

using SkiaSharp;

/// <summary>Finds the font for a character: the game's own in the wanted width and weight, else one of the system's.</summary>
internal static class Fonts
{
    /// <summary>Shaping shares buffers, and tests measure texts on several threads.</summary>
    public static readonly object Gate = new();

    static readonly (int Weight, string Name)[] Weights = [(400, "Regular"), (600, "SemiBold"), (700, "Bold"), (800, "ExtraBold")];

    // Regular and bold cuts for the scripts that the game's font lacks, best first. Without fontconfig Skia finds none of them itself.
    static readonly (string Regular, string Bold)[] SystemFonts =
    [
        ("NanumSquareRoundR.ttf", "NanumSquareRoundB.ttf"), ("NanumGothic.ttf", "NanumGothicBold.ttf"),
        ("malgun.ttf", "malgunbd.ttf"), ("msyh.ttc", "msyhbd.ttc"), ("AppleSDGothicNeo.ttc", null), ("PingFang.ttc", null),
        ("NotoSansCJK-Regular.ttc", "NotoSansCJK-Bold.ttc"), ("wqy-microhei.ttc", null), ("DroidSansFallbackFull.ttf", null),
        ("DejaVuSans.ttf", "DejaVuSans-Bold.ttf"), ("arial.ttf", "arialbd.ttf"),
    ];

    static readonly Dictionary<(FontWidth, int), FontFace> Own = [];
    static readonly Dictionary<(int Rune, bool Bold), FontFace> ByRune = [];
    static readonly Dictionary<string, FontFace> ByFile = [];
    static Dictionary<string, string> _systemFiles;

    /// <summary>The game's font; a weight between two cuts takes the heavier one.</summary>
    public static FontFace Get(FontWidth width, int weight)
    {
        var cut = Array.Find(Weights, w => w.Weight >= weight);
        if (cut.Name == null) cut = Weights[^1];
        if (Own.TryGetValue((width, cut.Weight), out var face)) return face;
        string family = width == FontWidth.Normal ? "OpenSans" : "OpenSans_" + width;
        string file = Path.Combine(AppContext.BaseDirectory, "fonts", $"{family}-{cut.Name}.ttf");
        return Own[(width, cut.Weight)] = new FontFace(SKTypeface.FromFile(file) ?? throw new FileNotFoundException("The game's font is missing: " + file));
    }

    /// <summary>The first font that has the character, or the wanted one, which then draws its sign for a missing glyph.</summary>
    public static FontFace For(int rune, FontFace wanted, int weight)
    {
        if (rune <= ' ' || wanted.Has(rune)) return wanted;
        bool bold = weight > 600;
        if (!ByRune.TryGetValue((rune, bold), out var face)) ByRune[(rune, bold)] = face = Search(rune, bold);
        return face ?? wanted;
    }

    static FontFace Search(int rune, bool bold)
    {
        _systemFiles ??= FindSystemFiles();
        foreach (var (regular, heavy) in SystemFonts)
        {
            string name = bold && heavy != null && _systemFiles.ContainsKey(heavy) ? heavy : regular;
            if (_systemFiles.TryGetValue(name, out string file) && Load(file, bold && name == regular) is { } face && face.Has(rune)) return face;
        }
        var match = SKFontManager.Default.MatchCharacter(null, bold ? SKFontStyle.Bold : SKFontStyle.Normal, null, rune);
        return match == null ? null : new FontFace(match);
    }

    static FontFace Load(string file, bool embolden)
    {
        string key = embolden ? file + "+" : file;
        if (ByFile.TryGetValue(key, out var face)) return face;
        return ByFile[key] = SKTypeface.FromFile(file) is { } typeface ? new FontFace(typeface) { Embolden = embolden } : null;
    }

    static Dictionary<string, string> FindSystemFiles()
    {
        string[] folders =
        [
            "/usr/share/fonts", "/usr/local/share/fonts", "/System/Library/Fonts", "/Library/Fonts",
            Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
        ];
        var files = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        foreach (string folder in folders)
            if (Directory.Exists(folder))
                foreach (string file in Directory.EnumerateFiles(folder, "*.tt?", options)) files.TryAdd(Path.GetFileName(file), file);
        return files;
    }
}
