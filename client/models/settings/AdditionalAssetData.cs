namespace Korvo.Settings.Models;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Settings.Content;

/// <summary>A part that is added together with another one, if its slot is free.</summary>
public sealed class AdditionalAssetData : ISearchable
{
    public string AssetName;
    public ContentReference AssetReference;

    /// <summary>
    /// Whether the part uses <see cref="ColorDatas"/>. If not, it copies the colours of another part.
    /// </summary>
    public bool OverrideColor;
    public List<ColorData> ColorDatas = [];
    public float MainMaskSmoothnessMultiplier = 1;

    [Unused]
    public string[] ReturnStringArray() => [AssetName];
}
