/*
 * Holds the data of one model part; both lists start empty, and the multiplier starts at 1, which
 * leaves a product unchanged.
 */
namespace Korvo.Game.Controllers;

using Korvo.Settings.Content;

/// <summary>One part of a character model.</summary>
public sealed class PartData
{
    public string ModelName;
    public string ModelToLoad;
    public List<ColorData> ColorData = [];
    public float MainMaskSmoothnessMultiplier = 1;
    public List<HSVColorData> SkinColors = [];
    public PatternDatas PatternDatas;
}
