namespace Korvo.Engine;

using SkiaSharp;

/// <summary>
/// Finds the font for a character: the game's own font or, if that font lacks the character, a system font.
/// </summary>
internal static class Fonts
{
    static readonly (int Weight, string Name)[] Weights =
    [
        (400, "Regular"),
        (600, "SemiBold"),
        (700, "Bold"),
        (800, "ExtraBold"),
    ];

    // System fonts for the scripts that the game's font lacks, best first. Without fontconfig, Skia does not find them
    // itself. The first one is part of the game's packages.
    static readonly (string Regular, string Bold)[] SystemFonts =
    [
        ("NanumSquareRoundR.ttf", "NanumSquareRoundB.ttf"),
        ("NanumGothic.ttf", "NanumGothicBold.ttf"),
        ("malgun.ttf", "malgunbd.ttf"),
        ("msyh.ttc", "msyhbd.ttc"),
        ("AppleSDGothicNeo.ttc", null),
        ("PingFang.ttc", null),
        ("NotoSansCJK-Regular.ttc", "NotoSansCJK-Bold.ttc"),
        ("wqy-microhei.ttc", null),
        ("DroidSansFallbackFull.ttf", null),
        ("DejaVuSans.ttf", "DejaVuSans-Bold.ttf"),
        ("arial.ttf", "arialbd.ttf"),
        ("NotoColorEmoji.ttf", null),
    ];

    static readonly string GameFontFolder = Path.Combine(AppContext.BaseDirectory, "fonts");
    static readonly Dictionary<(FontWidth, int), FontFace> GameFonts = [];
    static readonly Dictionary<(int Rune, int Heaviness), FontFace> ByRune = [];
    static readonly Dictionary<(string File, bool Embolden), FontFace> ByFile = [];
    static readonly Dictionary<(string Family, int Weight), FontFace> ByFamily = [];
    static Dictionary<string, string> _systemFiles;

    /// <summary>The game's font in the lightest weight that is not below this one, or in its heaviest.</summary>
    public static FontFace GetGameFont(FontWidth width, int weight)
    {
        int availableWeight = SelectWeight(weight).Weight;
        if (GameFonts.TryGetValue((width, availableWeight), out var face))
            return face;

        string file = Path.Combine(GameFontFolder, GetGameFontName(width, availableWeight) + ".ttf");
        var typeface =
            SKTypeface.FromFile(file) ?? throw new FileNotFoundException("The game's font is missing: " + file);
        face = new FontFace(typeface);
        GameFonts[(width, availableWeight)] = face;
        return face;
    }

    /// <summary>The name of the font's file, without its extension.</summary>
    public static string GetGameFontName(FontWidth width, int weight)
    {
        string family = width == FontWidth.Normal ? "OpenSans" : "OpenSans_" + width;
        return $"{family}-{SelectWeight(weight).Name}";
    }

    static (int Weight, string Name) SelectWeight(int weight)
    {
        int index = Array.FindIndex(Weights, available => available.Weight >= weight);
        return index < 0 ? Weights[^1] : Weights[index];
    }

    /// <summary>
    /// The font for a letter with its accents, or for an emoji that is joined from several. All parts need the same
    /// font, because HarfBuzz only combines glyphs of one font.
    /// </summary>
    public static FontFace GetFontForCharacter(ReadOnlySpan<char> character, FontFace preferred, int weight)
    {
        if (character.Length == 1)
            return GetFontForRune(character[0], preferred, weight);

        FontFace first = null;
        foreach (var rune in character.EnumerateRunes())
        {
            var face = GetFontForRune(rune.Value, preferred, weight);
            if (HasAllGlyphs(face, character))
                return face;
            first ??= face;
        }
        return first;
    }

    static bool HasAllGlyphs(FontFace face, ReadOnlySpan<char> character)
    {
        foreach (var rune in character.EnumerateRunes())
            if (!NeedsNoGlyph(rune.Value) && !face.HasGlyph(rune.Value))
                return false;
        return true;
    }

    /// <summary>
    /// True for characters that are invisible, or that HarfBuzz replaces by a space or a hyphen if the font lacks them.
    /// </summary>
    static bool NeedsNoGlyph(int rune) =>
        rune
            is <= ' '
                or 0x202F // A narrow space.
                or 0x2011 // A hyphen at which no line ends.
                or (>= 0x200B and <= 0x200F) // Join or separate characters, or set their direction.
                or (>= 0x202A and <= 0x202E)
                or (>= 0x2060 and <= 0x2069)
                or (>= 0xFE00 and <= 0xFE0F) // Select the coloured form of an emoji.
                or (>= 0xE0020 and <= 0xE007F); // Name the region of a flag.

    /// <summary>
    /// The preferred font if it contains the character, or else the first other font that does. If there is none, a
    /// font with <see cref="FontFace.MissingGlyphBox"/>. Without any system font, the preferred one.
    /// </summary>
    public static FontFace GetFontForRune(int rune, FontFace preferred, int weight)
    {
        if (NeedsNoGlyph(rune) || preferred.HasGlyph(rune))
            return preferred;

        int heaviness = weight switch
        {
            < 600 => 0, // regular
            < 800 => 1, // bold
            _ => 2, // even heavier
        };
        if (!ByRune.TryGetValue((rune, heaviness), out var face))
        {
            face = FindSystemFont(rune, heaviness);
            ByRune[(rune, heaviness)] = face;
        }
        return face ?? preferred;
    }

    static FontFace FindSystemFont(int rune, int heaviness)
    {
        _systemFiles ??= GetSystemFontFiles();
        foreach (var (regular, bold) in SystemFonts)
        {
            bool usesBold = heaviness > 0 && bold != null && _systemFiles.ContainsKey(bold);
            if (!_systemFiles.TryGetValue(usesBold ? bold : regular, out string file))
                continue;

            // Most system fonts have two weights at most. For heavier text, the glyphs are thickened.
            int fontHeaviness = usesBold ? 1 : 0;
            var face = LoadFontFile(file, embolden: heaviness > fontHeaviness);
            if (face != null && face.HasGlyph(rune))
                return face;
        }

        var style = heaviness > 0 ? SKFontStyle.Bold : SKFontStyle.Normal;
        var match = SKFontManager.Default.MatchCharacter(familyName: null, style, bcp47: null, rune);
        if (match != null)
            return GetSystemFont(match);

        // No font contains the character, so the result must at least contain the box that replaces it.
        return rune == FontFace.MissingGlyphBox ? null : FindSystemFont(FontFace.MissingGlyphBox, heaviness);
    }

    /// <summary>
    /// Returns the same object for all characters of a font, because a text is only shaped as a whole if they share it.
    /// </summary>
    static FontFace GetSystemFont(SKTypeface typeface)
    {
        var key = (typeface.FamilyName, typeface.FontWeight);
        if (!ByFamily.TryGetValue(key, out var face))
        {
            face = new FontFace(typeface);
            ByFamily[key] = face;
        }
        return face;
    }

    static FontFace LoadFontFile(string file, bool embolden)
    {
        if (ByFile.TryGetValue((file, embolden), out var face))
            return face;

        var typeface = SKTypeface.FromFile(file);
        if (typeface != null)
            face = new FontFace(typeface) { Embolden = embolden };
        ByFile[(file, embolden)] = face;
        return face;
    }

    static Dictionary<string, string> GetSystemFontFiles()
    {
        string[] folders =
        [
            GameFontFolder, // In the packages for players, it also contains a font for Korean.
            "/usr/share/fonts",
            "/usr/local/share/fonts",
            "/System/Library/Fonts",
            "/Library/Fonts",
            Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
        ];
        var files = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        foreach (string folder in folders.Where(Directory.Exists))
        foreach (string file in Directory.EnumerateFiles(folder, "*.tt?", options)) // .ttf and .ttc
            files.TryAdd(Path.GetFileName(file), file);
        return files;
    }
}
