/*
 * Finds a shield pattern by VisualId; PatternDatas then turns its two halves into a section of a
 * model string.
 */
namespace Korvo.Settings.Content;

using System.Numerics;
using Korvo.Engine;

public sealed class ShieldPatternsConfig
{
    public List<ShieldPatternConfig> Patterns = [];

    /// <summary>
    /// An unknown id gives false and a null config.
    /// </summary>
    public bool TryGetPattern(string id, out ShieldPatternConfig config)
    {
        config = Patterns.Find(x => x.VisualId == id);
        return config != null;
    }
}

/// <summary>A pattern for shields, which consists of two halves.</summary>
public sealed class ShieldPatternConfig : ConfigEntry
{
    public string VisualId;
    public string Name;
    public string Description;
    public ContentReference Icon;
    public ContentReference IconSmall;
    /// <summary>
    /// Both halves must be set, because PatternDatas reads them without a null check, left first.
    /// </summary>
    public PatternConfigData LeftPattern;
    public PatternConfigData RightPattern;
}

public sealed class PatternConfigData : ConfigEntry
{
    public ContentReference Texture;
    /// <summary>
    /// This key, not Texture, goes into the model string.
    /// </summary>
    public string TextureAssetKey;
    public Vector2 Tiling;
    public Vector2 Offset;
    public bool IsInverted;
}
