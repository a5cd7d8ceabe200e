namespace Korvo.Settings.Models;

using Korvo.Game.Controllers;
using Korvo.Game.Player;

/// <summary>The options of one normalisation.</summary>
public sealed class AdditionalUnitLoadSettings(
    bool isNeedSaveErrors = false,
    bool isNeedOpenVisor = false,
    int lodLevel = -1
)
{
    public bool IsNeedSaveErrors = isNeedSaveErrors;
    public bool IsNeedOpenVisor = isNeedOpenVisor;

    /// <summary>From 0 on, parts are loaded in their coarser form.</summary>
    public int LODLevel = lodLevel;

    /// <summary>By the name of the part.</summary>
    public Dictionary<string, RarityInfo> RarityInfos = [];

    /// <summary>Parts for slots that are still free.</summary>
    public List<PartData> AdditionalItems = [];
}
