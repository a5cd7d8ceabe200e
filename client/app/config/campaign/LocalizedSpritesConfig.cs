/*
 * Resolves an image in two steps: the outer list is searched by sprite id, then that entry's own
 * list by language.
 */
namespace Korvo.Settings.Content;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Images that are different in some languages.</summary>
public sealed class LocalizedSpritesConfig
{
    public List<LocalizedSpriteConfig> Sprites = [];

    /// <summary>
    /// An unknown sprite id gives null, as the default image belongs to the entry that was not
    /// found.
    /// </summary>
    [Unused]
    public ContentReference GetSprite(string spriteId, DeviceLanguage language) =>
        Sprites.Find(x => x.Id == spriteId)?.GetLocalizedSprite(language);
}

public sealed class LocalizedSpriteConfig : ConfigEntry
{
    public string Id;
    public List<LocalizedSpriteConfigData> Sprites = [];

    [Unused]
    public ContentReference DefaultSprite;

    /// <summary>
    /// The default applies when the language has no entry, and also when its entry has a null
    /// reference.
    /// </summary>
    [Unused]
    public ContentReference GetLocalizedSprite(DeviceLanguage language) =>
        Sprites.Find(x => x.Language == language)?.ContentReference ?? DefaultSprite;
}

public sealed class LocalizedSpriteConfigData : ConfigEntry
{
    public DeviceLanguage Language;
    public ContentReference ContentReference;
}
