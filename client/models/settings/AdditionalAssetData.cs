namespace Korvo.Settings.Models;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Settings.Content;

/// <summary>A part that another one brings along, if its slot is free.</summary>
public sealed class AdditionalAssetData : ISearchable
{
    public string AssetName;
    public ContentReference AssetReference;

    /// <summary>It comes in the colours below, and copies none.</summary>
    public bool OverrideColor;
    public List<ColorData> ColorDatas = [];
    public float MainMaskSmoothnessMultiplier = 1;

    public string[] ReturnStringArray() => [AssetName];
}
