namespace Korvo.Tools;

/// <summary>
/// Owns the fonts that labels have loaded, so that each is loaded once and all are given back at a restart.
/// </summary>
public sealed class FontManager : IDisposable
{
    public Dictionary<FontLanguage, LoadedFontData> LoadedFonts { get; } = [];

    public void Dispose()
    {
        foreach (var language in LoadedFonts.Values)
        {
            foreach (var font in language.LoadedData.Values)
                font.FontLoadTask?.Release();
            language.LoadedData.Clear();
        }
        LoadedFonts.Clear();
    }
}
