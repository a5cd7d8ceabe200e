/*
 * Resolves the look ids in the first record of a piece into skins, dyes and a borrowed look, from
 * which the getters choose the visual id and the model. The constructor does not do this, so the
 * results stay empty until UpdateCustomizationData runs, and they do not follow later changes of
 * the records by themselves. ArtifactsStorage therefore calls it after filling both of its
 * collections, with the skins found among the equipped items. The pattern is not resolved but read
 * from the record on each call.
 */
namespace Korvo.Game.DTO;

using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Settings.Content;

// What the player has changed about the look of the piece: skins, dyes, a pattern, and the look of another piece.
public sealed partial class ItemArtifact
{
    readonly List<DyeDto> _aplyedDyes = [];
    /// <summary>
    /// Null while the piece shows its own look.
    /// </summary>
    ApplyedTransmogData _transmogData;

    /// <summary>By slot.</summary>
    public Dictionary<string, ItemSkin> UsedSkins { get; } = [];

    public bool IsHaveVisualCustomization => GetCustomizationData() is { } looks
        && (looks.Skins.Count > 0 || looks.Dyes.Count > 0 || !string.IsNullOrEmpty(looks.TransmogTemplate) || !string.IsNullOrEmpty(looks.PatternId));

    /// <summary>
    /// GetFirstItem reads index 0 and would throw on an empty list, so an item without records
    /// gives null.
    /// </summary>
    public CustomizationData GetCustomizationData() => IsWithoutServerData ? null : GetFirstItem().Customization;

    public string GetVisualId() => _transmogData?.ClientArtifactConfig.Id ?? Config.VisualId;
    /// <summary>
    /// Follows the borrowed look, whereas IsPvP stays with the item's own template.
    /// </summary>
    public bool GetIsPvP() => (_transmogData?.ItemArtifactConfig ?? Config).IsPvp;
    public bool IsArtifactForWoman() => _playerUnit?.IsWoman ?? false;
    public string GetPartModelName() => (_transmogData?.ClientArtifactConfig ?? _visualConfig)?.GetPartData(IsArtifactForWoman())?.ModelName;
    public string GetApplyedTransmogId() => _transmogData?.TransmogTemplateId ?? "";
    public string GetApplyedPattern() => GetCustomizationData()?.PatternId ?? "";
    public bool IsTargetDyeApplyed(string dyeTemplateId, int layer) => _aplyedDyes.Exists(dye => dye.LayerIndex == layer && dye.DyeTemplate == dyeTemplateId);

    public bool TryGetDyeTemplateId(int layer, out string dyeTemplate) =>
        (dyeTemplate = _aplyedDyes.Find(dye => dye.LayerIndex == layer)?.DyeTemplate ?? "") != "";

    /// <summary>Reads the looks from the record anew. What the tables do not know is left out.</summary>
    /// <param name="skins">The skins that are on any of the player's pieces.</param>
    public void UpdateCustomizationData(List<ItemSkin> skins)
    {
        // Clearing must come before the early return, or a piece whose looks were removed would
        // keep the old ones.
        UsedSkins.Clear();
        _aplyedDyes.Clear();
        _transmogData = null;
        if (!IsHaveVisualCustomization) return;

        var looks = GetCustomizationData();
        foreach (var used in looks.Skins)
            if (skins.Find(skin => skin.Uid == used.SkinUid) is not { } skin)
                VantorLog.LogError(LogCategory.PLAYER_STATE, $"Can't find used skin {used.SkinUid} in item {ItemId} {Uid}");
            else if (skin.GetUsedSkinSlot(Config.SkinSlots, out string slot)) UsedSkins[slot] = skin;
            else VantorLog.LogError(LogCategory.PLAYER_STATE, $"Can't skin slot for skin uid: {used.SkinUid} in artifact config id: {ItemId} server id: {Uid}");

        // A dye counts only if both configs know it, so IsTargetDyeApplyed is false for one that
        // either lacks.
        _aplyedDyes.AddRange(
            looks.Dyes.Where(dye => _cfg.TryGetDyeTemplate(dye.DyeTemplate, out _) && _clientConfigs.DyesConfig.TryGetDye(dye.DyeTemplate, out _)));

        // All three lookups must succeed; if one fails, the piece keeps its own look.
        if (_cfg.TransmogTemplates.Find(template => template.Id == looks.TransmogTemplate) is { } transmog
            && _clientConfigs.ArtifactsConfig.GetArtifact(transmog.VisualId) is { } look && _cfg.FindFirstArtifactWithVisualId(transmog.VisualId) is { } item)
            _transmogData = new(transmog.Id, look, item);
    }
}

/// <summary>The piece whose look another one has taken.</summary>
public sealed record ApplyedTransmogData(string TransmogTemplateId, ArtifactConfig ClientArtifactConfig, ItemArtifactDTO ItemArtifactConfig);
