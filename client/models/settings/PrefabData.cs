namespace Korvo.Settings.Models;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Settings.Content;

/// <summary>
/// What the part database knows of one part: its slot, what it brings along and hides, and whose colours and shape it
/// takes.
/// </summary>
public sealed class PrefabData : ISearchable, IShowable
{
    public string AssetKey;
    public ContentReference AssetReference;

    /// <summary>The addresses of its levels of detail; only the first is used.</summary>
    public string[] LodsName = [];
    public PrefabType PrefabType;
    public List<AdditionalAssetData> AdditionalAssets = [];
    public List<DisablePrefabData> HideParts = [];
    public PrefabType CopyColorFrom;
    public List<ColorChannelNames> ExcludeChannelsWhenCopy;

    /// <summary>Names the morph with which other parts fit over this one.</summary>
    public string MorphId;
    public ResourceConst.MorphArmorType MorphArmorType;

    /// <summary>Whether the part's morph also depends on what the part below is made of.</summary>
    public bool IsUniversalMorph;
    public PrefabType GetMorphIdFrom;
    public List<CustomMeshmorph> CustomMeshmorphSettings = [];
    public VisorOpenModeEnum VisorOpenMode;

    public string MorphName => MorphId + ResourceConst.MorphArmorTypePostfix.GetValueOrDefault(MorphArmorType);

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

    /// <summary>Morphs that the part takes when it is worn with certain others.</summary>
    public sealed class CustomMeshmorph
    {
        /// <summary>
        /// The conditions: "plate;Helmet:horned" wants the morph name "plate" of the usual source, and "horned" of the
        /// helmet.
        /// </summary>
        public string ArmorMeshMorphId;
        public List<MeshmorphSetting> MeshmorphSettings = [];

        /// <summary>
        /// A condition on a slot that does not exist is one on <see cref="PrefabType.None"/>, and never holds.
        /// </summary>
        public Dictionary<PrefabType, string> GetConditions(PrefabType usualSource)
        {
            var conditions = new Dictionary<PrefabType, string>();
            foreach (string item in (ArmorMeshMorphId ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries))
                switch (item.Split(':', StringSplitOptions.RemoveEmptyEntries))
                {
                    case [var morph]:
                        conditions[usualSource] = morph;
                        break;
                    case [var slot, var morph, ..]:
                        conditions[Enum.TryParse(slot, out PrefabType type) ? type : PrefabType.None] = morph;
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
