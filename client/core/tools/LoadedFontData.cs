namespace Korvo.Tools;

/// <summary>The loaded fonts of one language, by their ids.</summary>
public sealed class LoadedFontData
{
    public FontLanguage Language;
    public Dictionary<int, FontAssetData> LoadedData = [];
}
