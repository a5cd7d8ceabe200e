namespace Korvo.Settings.Models;

using Korvo.Game.Controllers;
using Korvo.Game.Player;

/// <summary>Options for creating a <see cref="UnitModelData"/>.</summary>
public sealed class AdditionalUnitLoadSettings(
    bool isNeedSaveErrors = false,
    bool isNeedOpenVisor = false,
    int lodLevel = -1
)
{
    public bool IsNeedSaveErrors = isNeedSaveErrors;
    public bool IsNeedOpenVisor = isNeedOpenVisor;

    /// <summary>If 0 or more, the parts are loaded with a lower level of detail.</summary>
    public int LODLevel = lodLevel;

    /// <summary>The rarities, by the name of the part.</summary>
    public Dictionary<string, RarityInfo> RarityInfos = [];

    /// <summary>Parts that are added if their slots are free.</summary>
    public List<PartData> AdditionalItems = [];
}
