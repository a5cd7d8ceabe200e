namespace Korvo.Game.Controllers;

using System.Text;
using Korvo.Core;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.Settings.Models;

/// <summary>Creates model strings from a hero's items, a unit's battle data, or a unit's configuration.</summary>
public sealed class ModelConstructor(
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    SpecialReactiveProperty<ModelSettings> modelSettings,
    ModelOverrideData.Factory overrideFactory,
    DynamicConfig dynamicConfig
)
{
    readonly StringBuilder _text = new(2000);

    ClientConfigs Configs => clientConfigs.Value;

    // ---- heroes ----

    /// <summary>Creates the model string of these items. ModelSettings still has to adjust the parts.</summary>
    /// <param name="isNeedExcludeHMN">If true, leaves out the text "hmn" with which model strings start.</param>
    public string GetCharacterModelString(
        List<string> equippedItems,
        bool isWoman,
        Dictionary<string, RarityInfo> visualsRarity,
        AdditionalUnitLoadSettings additionaLoadInfo,
        bool isNeedExcludeHMN = false
    ) =>
        CreateModelString(
            isNeedExcludeHMN ? "" : ModelText.Prefix,
            GetCharacterPartData(equippedItems, isWoman, visualsRarity, additionaLoadInfo)
        );

    /// <summary>Returns the parts of these items. Do not change them: they belong to the configuration.</summary>
    /// <param name="additionaLoadInfo">Receives the rarities of the parts. May be null.</param>
    public List<PartData> GetCharacterPartData(
        List<string> equippedItems,
        bool isWoman,
        Dictionary<string, RarityInfo> visualsRarity,
        AdditionalUnitLoadSettings additionaLoadInfo
    )
    {
        var parts = new List<PartData>();
        foreach (string visualId in equippedItems)
        foreach (var part in GetParts(visualId, isWoman, LogError))
        {
            var rarity = visualsRarity?.GetValueOrDefault(visualId);
            if (rarity != null && additionaLoadInfo != null)
                additionaLoadInfo.RarityInfos[part.ModelName] = rarity;
            parts.Add(part);
        }
        return parts;
    }

    [Unused]
    public List<string> GetModelName(string visualId, bool isWoman) =>
        [.. GetParts(visualId, isWoman, _ => { }).Select(part => part.ModelName)];

    IEnumerable<PartData> GetParts(string visualId, bool isWoman, Action<string> onError)
    {
        if (Configs.ArtifactsConfig.GetArtifact(visualId) is { } artifact)
        {
            // Skips items without a model, such as rings.
            if (artifact.GetPartData(isWoman) is { } part)
                yield return part;
        }
        else if (!Configs.Skins.GetSkin(visualId, out var skin))
        {
            onError($"Visual Id {visualId} for skin or model not found");
        }
        else if (skin.GetItems(isWoman) is not { Count: > 0 } assets)
        {
            onError($"ItemsData for skin config {visualId} not setted");
        }
        else
        {
            foreach (var asset in assets)
                if (asset?.PartData != null)
                    yield return asset.PartData;
                else
                    onError($"Some elements in ItemsData has null value. Skin id: {visualId}");
        }
    }

    // ---- units in the configuration ----

    /// <summary>
    /// Creates the model string of an enemy or another unit that does not wear the player's items. Returns false if one
    /// of its parts was not found.
    /// </summary>
    public bool GetUnitModelString(
        string enemyVisualId,
        out string modelString,
        out UnitModelData unitModelData,
        int lod
    )
    {
        bool isWhole = CollectUnitParts(enemyVisualId, out var parts);
        modelString = modelSettings.Value.GetCorrectModelParts(
            CreateModelString(ModelText.Prefix, parts),
            out unitModelData,
            characterBaseData: null,
            new(lodLevel: lod),
            modelOverrideData: null
        );
        return isWhole;
    }

    /// <summary>Creates the model string of a worker with a tool in his hand.</summary>
    /// <param name="toolVisualId">
    /// Null for no tool. If the worker already has an item in this hand, the tool is ignored.
    /// </param>
    public string GetWorkerModelString(string workerVisualId, string toolVisualId)
    {
        CollectUnitParts(workerVisualId, out var parts);
        if (toolVisualId != null)
            parts.AddRange(GetParts(toolVisualId, isWoman: false, LogError)); // No tool has a variant for women.

        return modelSettings.Value.GetCorrectModelParts(
            CreateModelString(ModelText.Prefix, parts),
            out _,
            characterBaseData: null,
            new(lodLevel: 0),
            modelOverrideData: null
        );
    }

    /// <summary>Like <see cref="GetUnitModelString"/>, but returns the parts themselves.</summary>
    public bool GetUnitModelPartDatas(
        string enemyVisualId,
        out List<PartData> result,
        out UnitModelData unitModelData,
        int lod
    )
    {
        bool isWhole = CollectUnitParts(enemyVisualId, out var parts);
        result = modelSettings.Value.GetCorrectModelPartsList(
            parts,
            out unitModelData,
            characterBaseData: null,
            new(lodLevel: lod),
            modelOverrideData: null
        );
        return isWhole;
    }

    /// <summary>Returns false if one of the unit's parts is missing. An unknown unit has no parts.</summary>
    bool CollectUnitParts(string visualId, out List<PartData> parts)
    {
        parts = [];
        if (!Configs.Units.TryGetUnit(visualId, out var unit))
            return true;

        foreach (string partId in unit.ModelParts)
            if (Configs.Units.TryGetUnitModelPart(partId, out var modelPart))
            {
                parts.Add(modelPart.ToPartData());
                if (unit.SkinColors.Count > 0)
                    parts[^1].SkinColors = unit.SkinColors;
            }
            else
            {
                LogError($"Visual Id {partId} for skin or model {visualId} not found");
            }
        return parts.Count == unit.ModelParts.Count;
    }

    // ---- heroes from the server's data ----

    /// <summary>Creates the model string of a hero from the items that the server names.</summary>
    public string GetUnitBattleModelString(
        List<BattleVisualDto> battleVisualDtos,
        out UnitModelData unitModelData,
        CharacterConfig characterConfig,
        AdditionalUnitLoadSettings additionalUnitLoadSettings = null
    )
    {
        var options = additionalUnitLoadSettings ?? new(lodLevel: 0);
        var rarities = GetItemsRarityInfo(battleVisualDtos);
        bool isWoman = characterConfig.IsWoman;

        // The next two steps also add the rarities of the parts to the options, for the last step.
        var overrides = overrideFactory.Create();
        overrides.SetOverrideData(battleVisualDtos, isWoman, rarities, options);
        string worn = GetCharacterModelString(GetItems(battleVisualDtos), isWoman, rarities, options);

        return modelSettings.Value.GetCorrectModelParts(worn, out unitModelData, characterConfig, options, overrides);
    }

    /// <summary>The visual ids of the items, without their skins and transmogs.</summary>
    public List<string> GetItems(List<BattleVisualDto> battleVisualDtos) =>
        battleVisualDtos.ConvertAll(record => record.ModelVisualId);

    /// <summary>The rarity effects of the items and their skins, by their visual ids.</summary>
    public Dictionary<string, RarityInfo> GetItemsRarityInfo(List<BattleVisualDto> battleVisualDtos)
    {
        var rarities = new Dictionary<string, RarityInfo>();
        foreach (var record in battleVisualDtos)
        {
            var rarity = GetRarityInfo(record);
            if (rarity.RaritySetData == null)
                continue;

            foreach (string visualId in (record.SkinsVisualIds ?? []).Prepend(record.ModelVisualId))
                rarities[visualId ?? ""] = rarity;
        }
        return rarities;
    }

    /// <summary>
    /// The rarity effect of an item. It depends on the item's own level and rarity, but on the look that a transmog has
    /// given it. RaritySetData is null if there is no effect.
    /// </summary>
    internal RarityInfo GetRarityInfo(BattleVisualDto record)
    {
        string lookId = GetShownVisualId(record);
        var (lookType, isPvPLook, _) = GetArtifactTypeAndPvP(lookId);
        int itemLevel = dynamicConfig.FindFirstArtifactWithVisualId(record.ModelVisualId)?.Level ?? 0;
        Configs.RaritiesConfig.TryGetRarity(lookId, lookType, record.Rarity, isPvPLook, itemLevel, out var set);
        return new() { Rarity = record.Rarity, RaritySetData = set };
    }

    internal static string GetShownVisualId(BattleVisualDto record) =>
        string.IsNullOrEmpty(record.TransmogVisualId) ? record.ModelVisualId : record.TransmogVisualId;

    /// <summary>Several items can share a visual id. The first one in the tables counts.</summary>
    public (ArtifactType Type, bool IsPvP, int Level) GetArtifactTypeAndPvP(string visualId) =>
        dynamicConfig.FindFirstArtifactWithVisualId(visualId) is { } item
            ? (item.Type, item.IsPvp, item.Level)
            : default;

    public void LogError(string message) => VantorLog.LogError(LogCategory.RESOURCE_SYSTEM, message);

    string CreateModelString(string prefix, List<PartData> parts) =>
        _text.Clear().Append(prefix).AppendParts(parts).ToString();
}
