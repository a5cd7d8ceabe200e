namespace Korvo.Settings.Models;

using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>A slot that a part hides, or fills with another part.</summary>
public sealed class DisablePrefabData : ISearchable
{
    public PrefabType PrefabType;

    /// <summary>Empty to hide.</summary>
    public string OverrideAssetKey;

    [Unused]
    public ContentReference OverrideAssetReference;
    public VisorModeEnum VisorMode;

    [Unused]
    public string[] ReturnStringArray() => [OverrideAssetKey];

    public enum VisorModeEnum
    {
        Default,
        ShowOnOpenVisor,
        DisableOnCloseVisor,
    }
}
