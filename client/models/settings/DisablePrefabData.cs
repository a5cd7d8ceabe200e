namespace Korvo.Settings.Models;

using Korvo.Engine;
using Korvo.Settings.Content;

/// <summary>A rule of a part that hides or replaces the part in another slot.</summary>
public sealed class DisablePrefabData : ISearchable
{
    public PrefabType PrefabType;

    /// <summary>The part that replaces the part in the other slot; empty to hide that part.</summary>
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
