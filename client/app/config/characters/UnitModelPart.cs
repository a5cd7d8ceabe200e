/*
 * Converts a shared model part into PartData, the type that heroes use for their heads and bodies.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;
using Korvo.Game.Controllers;

/// <summary>A model part that several units can use.</summary>
public sealed class UnitModelPart : ConfigEntry
{
    public string VisualId;
    public string ModelName;
    public ContentReference ContentReference;
    public List<ColorData> ColorData = [];
    public float MainMaskSmoothnessMultiplier = 1;

    /// <summary>
    /// VisualId and ContentReference are not carried over, so a caller that needs them must keep
    /// this entry.
    /// </summary>
    public PartData ToPartData() =>
        new()
        {
            ModelName = ModelName,
            ColorData = ColorData,
            MainMaskSmoothnessMultiplier = MainMaskSmoothnessMultiplier,
        };
}
