/*
 * Collects what a hero's equipment changes in the look of its parts, so that PartData can apply it
 * while it reads or copies them. SetOverrideData must run first: it turns each item record into a
 * replacement part, layer colours and a pattern choice, and all skins together into one partial
 * model string. The Find methods then answer by model name. Replacements are found by the name
 * before the transmog, colours and patterns by the name after it.
 */
namespace Korvo.Settings.Models;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>A set of changes to the appearance of a hero's items: dyes, transmogs, skins and shield patterns.</summary>
public sealed class ModelOverrideData(
    ModelConstructor modelConstructor,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    DynamicConfig dynamicConfig
)
{
    /// <summary>
    /// AddDyes stores this many colours for each dye, one for each pair of colour properties in
    /// ColorData.
    /// </summary>
    const int LayerCount = 4;

    /// <summary>
    /// Creates a new object on each access, so a change to one result does not reach the others.
    /// </summary>
    static ColorData White => new() { Color1 = Color.White, Color2 = Color.White };

    public List<ColorOverrideData> ColorOverrides = [];
    public List<PartOverrideData> PartOverrides = [];

    /// <summary>A model string without its start. Its parts replace those in the same slots.</summary>
    public string SkinOverrides;
    public List<PatternOverrideData> PatternOverride = [];

    /// <summary>
    /// Returns null if the part keeps its own look. If two items have the same model, the first
    /// replacement counts for both.
    /// </summary>
    public PartOverrideData FindPartOverride(string originalModelName) =>
        PartOverrides.Find(x => x.OriginalModelName == originalModelName);

    /// <summary>
    /// Expects the name of the part that is shown, after any transmog. Null means that no dye
    /// covers this layer, and the caller falls back to other colours.
    /// </summary>
    public ColorData FindColor(string modelName, int layerIndex) =>
        ColorOverrides.Find(x => x.LayerIndex == layerIndex && x.ModelName == modelName)?.LayerColor;

    public PatternDatas FindPatterns(string modelName)
    {
        var chosen = PatternOverride.Find(x => x.ModelName == modelName);
        if (chosen == null || clientConfigs?.Value is not { } configs)
            return null;
        if (!configs.ShieldPatternsConfig.TryGetPattern(chosen.PatternId, out var pattern))
            return null;

        // A pattern with only one side is treated like no pattern at all.
        bool hasBothSides = pattern is { LeftPattern: not null, RightPattern: not null };
        return hasBothSides ? new(pattern) : null;
    }

    /// <summary>
    /// Fills the set, which must be empty, with the changes for a unit's items. Items that the configuration lacks are
    /// ignored. A set that was created without services stays empty.
    /// </summary>
    public void SetOverrideData(
        List<BattleVisualDto> battleVisualDtos,
        bool isWoman,
        Dictionary<string, RarityInfo> visualsRarity,
        AdditionalUnitLoadSettings additionaLoadInfo
    )
    {
        if (modelConstructor == null || clientConfigs == null)
            return;

        foreach (var record in battleVisualDtos)
            Add(record, isWoman);

        // The skins of all items go into one list in the order of the records. Creating the string
        // also enters the rarities of the skin parts in additionaLoadInfo, if it is given.
        List<string> skins = [.. battleVisualDtos.SelectMany(record => record.SkinsVisualIds ?? [])];
        SkinOverrides = modelConstructor.GetCharacterModelString(
            skins,
            isWoman,
            visualsRarity,
            additionaLoadInfo,
            isNeedExcludeHMN: true
        );
    }

    void Add(BattleVisualDto record, bool isWoman)
    {
        var artifacts = clientConfigs.Value.ArtifactsConfig;
        var item = artifacts.GetArtifact(record.ModelVisualId);
        // An item without a model for this sex has nothing to change, so its dyes, transmog and
        // pattern are skipped too. Its skins are still used, because SetOverrideData gathers them
        // separately.
        if (item?.GetPartData(isWoman) is not { } part)
            return;

        string lookId = ModelConstructor.GetShownVisualId(record);
        var shownAs = string.IsNullOrEmpty(record.TransmogVisualId)
            ? null
            : PartOverrideData.CreateReplacement(
                item,
                artifacts.GetArtifact(lookId),
                isWoman,
                modelConstructor.GetRarityInfo(record)
            );
        // PartData looks for dyes and patterns after it has exchanged the name. If the item's
        // model "a" is shown as "b", the replacement is found under "a", but the colours and the
        // pattern must be stored under "b".
        string modelName = shownAs?.TargetModelName ?? part.ModelName;
        AddDyes(record.Dyes ?? [], lookId, modelName);
        if (shownAs != null)
            PartOverrides.Add(shownAs);
        if (!string.IsNullOrEmpty(record.PatternId))
            PatternOverride.Add(new() { ModelName = modelName, PatternId = record.PatternId });
    }

    /// <param name="dyes">The server sends one at most. It colours all layers.</param>
    void AddDyes(List<BattleDyeData> dyes, string lookId, string modelName)
    {
        // Whether a dye fits depends on the look, not on the worn item, so type and PvP flag come
        // from the transmog if there is one. An unknown look counts as unarmed and not PvP.
        var template = dynamicConfig.FindFirstArtifactWithVisualId(lookId);
        var type = template?.Type ?? ArtifactType.Unarmed;
        bool isPvP = template?.IsPvp ?? false;
        foreach (var dye in dyes)
            for (int layer = 0; layer < LayerCount; layer++)
            {
                var color = GetColorDataByKey(dye.DyeVisualId, layer, type, isPvP, lookId);
                ColorOverrides.Add(
                    new()
                    {
                        ModelName = modelName,
                        LayerIndex = layer,
                        LayerColor = color,
                    }
                );
            }
    }

    /// <summary>
    /// Returns the colours of a layer. They are white if the dye is unknown or does not fit the item.
    /// </summary>
    public ColorData GetColorDataByKey(
        string dyeId,
        int layerIndex,
        ArtifactType artifactType,
        bool isPvP,
        string artifactVisualId
    )
    {
        if (!clientConfigs.Value.DyesConfig.TryGetDye(dyeId, out var dye))
            return White;
        if (!dye.TryGetColors(artifactType, isPvP, artifactVisualId, out var colors, out _))
            return White;
        // A dye with three colours serves layers 0 to 2; layer 3 is logged and becomes white.
        if (layerIndex < colors.Count)
            return colors[layerIndex];

        VantorLog.LogError(
            LogCategory.PLAYER_STATE,
            $"ModelOverrideData. Color config {dyeId} for artifact {artifactType} does not contain layer index {layerIndex}. Set white color"
        );
        return White;
    }

    public sealed class Factory : Factory<ModelOverrideData>;
}
