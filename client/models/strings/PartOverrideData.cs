namespace Korvo.Settings.Models;

using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>Replaces a part by another one, for items with a transmog.</summary>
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
    /// Creates an override that shows the part of one item instead of the part of another. Returns null if one of the
    /// items has no part. The visor and the sex are not set, because <see cref="UnitModelData"/> adds them later.
    /// </summary>
    public static PartOverrideData CreateReplacement(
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
