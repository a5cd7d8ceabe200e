namespace Korvo.Settings.Models;

using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>A model part that is shown as another one.</summary>
public sealed class PartOverrideData
{
    public string OriginalModelName;
    public string OriginalVisualId;
    public string TargetModelName;
    public string TargetVisualId;
    public List<ColorData> TargetColorData;
    public string BaseMorphLevel;
    public float MainMaskSmoothness;
    public List<CustomMeshmorph> CustomMeshmorphs = [];
    public bool CloakMeshmorph;
    public bool HelmetMeshmorph;
    public string VisorMeshmorphName;
    public bool IsWoman;
    public RarityInfo RarityInfo;

    /// <summary>
    /// One item in the look of another; null if either has no part to wear. Visor and sex are left unset.
    /// </summary>
    public static PartOverrideData Between(
        ArtifactConfig original,
        ArtifactConfig target,
        bool isWoman,
        RarityInfo rarityInfo
    )
    {
        if (original?.GetPartData(isWoman) is not { } own || target?.GetPartData(isWoman) is not { } part)
            return null;
        return new()
        {
            OriginalModelName = own.ModelName,
            OriginalVisualId = original.Id,
            TargetModelName = part.ModelName,
            TargetVisualId = target.Id,
            TargetColorData = part.ColorData,
            MainMaskSmoothness = part.MainMaskSmoothnessMultiplier,
            BaseMorphLevel = part.BaseMorphLevel,
            CustomMeshmorphs = part.CustomMeshmorphs,
            CloakMeshmorph = part.CloakMeshmorph,
            HelmetMeshmorph = part.HelmetMeshmorph,
            RarityInfo = rarityInfo,
        };
    }
}
