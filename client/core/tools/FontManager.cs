namespace Korvo.Tools;

/// <summary>Stores the loaded fonts, so that each is loaded only once. A restart releases them.</summary>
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
