namespace Korvo.Tools;

using Korvo.Core.Content;
using Korvo.Engine;

/// <summary>A font for one language.</summary>
public sealed class FontAssetData
{
    public ResourceTask FontLoadTask;

    /// <summary>Null while the font is loading, and if that has failed.</summary>
    public FontAsset Font;

    /// <summary>Called when the font is loaded, for all labels that are waiting for it.</summary>
    public Action<FontAssetData> FontLoaded;

    /// <summary>The entry in the font settings that defines this font.</summary>
    public Settings.LanguageOverrides ConfigData;
    public bool IsLoaded;
}
