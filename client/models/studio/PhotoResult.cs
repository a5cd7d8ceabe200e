namespace Korvo.UnitAvatarMaking;

using Korvo.Engine;

/// <summary>A finished portrait. The studio owns it, and disposes it at the end.</summary>
public sealed class PhotoResult
{
    /// <summary>Not used by the studio. The caller can store its own sprite here.</summary>
    [Unused]
    public Sprite SpriteObject;
    public Texture TextureObject;

    /// <summary>The model string. Callers compare it to detect results that they no longer need.</summary>
    public string ModelName;
}
