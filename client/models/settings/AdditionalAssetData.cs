namespace Korvo.Settings.Models;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Settings.Content;

/// <summary>A part that another one brings along, if its slot is free.</summary>
public sealed class AdditionalAssetData : ISearchable
{
    public string AssetName;
    public ContentReference AssetReference;

    /// <summary>Whether the part comes in the colours below, instead of copying those of another.</summary>
    public bool OverrideColor;
    public List<ColorData> ColorDatas = [];
    public float MainMaskSmoothnessMultiplier = 1;

    [Unused]
    public string[] ReturnStringArray() => [AssetName];
}
