namespace Korvo.Tools;

/// <summary>The fonts that one language has loaded so far, by their ids.</summary>
public sealed class LoadedFontData
{
    public FontLanguage Language;
    public Dictionary<int, FontAssetData> LoadedData = [];
}
