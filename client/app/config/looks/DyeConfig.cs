namespace Korvo.Settings.Content;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;

/// <summary>A dye, and the colours that it gives to each item.</summary>
public sealed class DyeConfig : ConfigEntry
{
    public string VisualId;
    public string Name;
    public string Description;
    public Color UIColor;
    public ContentReference DyeIcon;
    public ContentReference DyeIconSmall;
    public ContentReference DyeIconSpecial;
    public List<ColorSetData> ColorSets = [];

    /// <summary>Finds the colours for an item. A rule for this item has priority over one for its type.</summary>
    public bool TryGetColors(
        ArtifactType artifactType,
        bool isPvP,
        string artifactId,
        out List<ColorData> colors,
        out ContentReference colorMask
    )
    {
        foreach (var set in ColorSets)
            if (set.GetColorData(artifactId, out colors, out colorMask))
                return true;
        foreach (var set in ColorSets)
            if (set.GetColorData(artifactType, isPvP, out colors, out colorMask))
                return true;
        colors = [];
        colorMask = null;
        return false;
    }
}
