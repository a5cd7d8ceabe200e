namespace Korvo.Settings.Models;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Settings.Content;

/// <summary>A part in the database. It can add or hide other parts, and use their colours and morphs.</summary>
public sealed class PrefabData : ISearchable, IShowable
{
    public string AssetKey;
    public ContentReference AssetReference;

    /// <summary>The addresses of the lower levels of detail. Only the first is used.</summary>
    public string[] LodsName = [];
    public PrefabType PrefabType;
    public List<AdditionalAssetData> AdditionalAssets = [];
    public List<DisablePrefabData> HideParts = [];
    public PrefabType CopyColorFrom;
    public List<ColorChannelNames> ExcludeChannelsWhenCopy;

    /// <summary>The morph that other parts use to fit over this one.</summary>
    public string MorphId;
    public ResourceConst.MorphArmorType MorphArmorType;

    /// <summary>Despite its name, true if the part has a separate morph for each armour type below it.</summary>
    public bool IsUniversalMorph;
    public PrefabType GetMorphIdFrom;
    public List<CustomMeshmorph> CustomMeshmorphSettings = [];
    public VisorOpenModeEnum VisorOpenMode;

    /// <summary>The id with the suffix of the armour type. The type "none" has no suffix.</summary>
    public string MorphName => MorphId + ResourceConst.MorphArmorTypePostfix.GetValueOrDefault(MorphArmorType);

    /// <summary>
    /// Whether the visor is open. By default, it stays closed if a plume is worn. OpenOnlyIfHasPlume ignores
    /// <paramref name="isNeedOpenVisor"/>.
    /// </summary>
    public bool IsVisorOpened(bool isNeedOpenVisor, bool isHasPlume) =>
        VisorOpenMode switch
        {
            VisorOpenModeEnum.Default => isNeedOpenVisor && !isHasPlume,
            VisorOpenModeEnum.OpenOnlyIfHasPlume => isHasPlume,
            _ => false,
        };

    [Unused]
    public string[] ReturnStringArray() => [AssetKey];

    [Unused]
    public string[] ReturnPropertyNames() =>
        [
            "AssetKey",
            "AssetReference",
            "PrefabType",
            "AdditionalAssets",
            "HideParts",
            "CopyColorFrom",
            "MorphId",
            "GetMorphIdFrom",
        ];

    public enum VisorOpenModeEnum
    {
        Default,
        OpenOnlyIfHasPlume,
    }

    /// <summary>
    /// Morphs that are used together with certain other parts. The class of the same name in
    /// <see cref="Korvo.Game.Controllers"/> is a single morph of a loaded part.
    /// </summary>
    public sealed class CustomMeshmorph
    {
        /// <summary>
        /// Despite its name, a list of conditions: other parts must have these <see cref="MorphName"/>s. For example,
        /// "plate;Helmet:horned" requires "horned" for the helmet, and "plate" for <see cref="GetMorphIdFrom"/>.
        /// </summary>
        public string ArmorMeshMorphId;
        public List<MeshmorphSetting> MeshmorphSettings = [];

        /// <summary>The required morphs by type of part. Unknown types become None, which no part has.</summary>
        /// <param name="defaultType">The type for conditions that name none.</param>
        public Dictionary<PrefabType, string> GetConditions(PrefabType defaultType)
        {
            var conditions = new Dictionary<PrefabType, string>();
            foreach (string item in (ArmorMeshMorphId ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries))
                switch (item.Split(':', StringSplitOptions.RemoveEmptyEntries))
                {
                    case [var morph]:
                        conditions[defaultType] = morph;
                        break;
                    case [var name, var morph, ..]:
                        conditions[Enum.TryParse(name, out PrefabType type) ? type : PrefabType.None] = morph;
                        break;
                }
            return conditions;
        }
    }

    public sealed class MeshmorphSetting
    {
        public string MeshmorphId;
        public float MeshmorphWeight;
    }
}
