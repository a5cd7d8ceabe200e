namespace Korvo.UnitAvatarMaking;

using Korvo.Engine;

/// <summary>A portrait. It belongs to the studio, and ends with it.</summary>
public sealed class PhotoResult
{
    /// <summary>For the caller's own use; the studio only hands it on.</summary>
    [Unused]
    public Sprite SpriteObject;
    public Texture TextureObject;

    /// <summary>The normalised model string that it shows, by which callers know a late answer.</summary>
    public string ModelName;
}
