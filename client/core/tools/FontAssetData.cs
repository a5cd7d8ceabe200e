namespace Korvo.Tools;

using Korvo.Core.Content;

/// <summary>One font of one language, from the start of its load until the manager releases it.</summary>
public sealed class FontAssetData
{
    public ResourceTask FontLoadTask;

    /// <summary>Called when the font has loaded; labels that came earlier wait here.</summary>
    public Action<FontAssetData> FontLoaded;

    /// <summary>The line of the font table that has chosen it.</summary>
    public Settings.LanguageOverrides ConfigData;
    public bool IsLoaded;
}
