namespace Korvo.Game.Player;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Settings.Models;

// The hero's model string, which depends on gear and previews, and the data for portraits.
public sealed partial class PlayerUnit
{
    [Unused]
    public string AvatarCode => HeroVisual;
    public override AvatarSourceData AvatarData => Avatar(HeroVisual, Rarity);
    public AvatarSourceData AvatarDataWithoutWeapon => Avatar(GetVisualWithoutWeapon(), Rarity);
    public AvatarSourceData BattleResultAvatarData => Avatar(HeroVisual, Rarity.None, "_rarity_none");
    public AvatarSourceData BattleAvatarData => Avatar(HeroVisual, Rarity.None, "_battle_card");

    [Unused]
    public AvatarSourceData NextRarityAvatarData =>
        Avatar(HeroVisual, Rarity < Rarity.Count ? Rarity + 1 : Rarity.Count);

    AvatarSourceData Avatar(string model, Rarity rarity, string cacheSuffix = "") =>
        new()
        {
            ModelName = model,
            Rarity = rarity,
            CacheId = _serverData.Id + cacheSuffix,
            TemplateId = TemplateId,
            VisualId = _characterConfig?.VisualId,
            AnimatorOverride = AnimationConst.GetAnimForWoman(IsWoman),
            PhotoPresetId = GetPhotoPresetId(),
        };

    public override string GetPhotoPresetId()
    {
        if (ClassRole != null)
            return ClassRole.VisualPhoto;
        return ItemBySlot(ArtifactSlot.MAIN_HAND)?.Config.Type switch
        {
            ArtifactType.Wpn_Bow => "archer",
            ArtifactType.Wpn_Spear => "pikeman",
            ArtifactType.Wpn_Sword_2H => "long_sword",
            ArtifactType.Wpn_Crossbow => "crossbow",
            ArtifactType.Wpn_Staff => "one_hand_staff",
            ArtifactType.Wpn_Halberd => "haldberd", // The content has the same spelling.
            _ => base.GetPhotoPresetId(),
        };
    }

    // ---- model strings ----

    /// <summary>Resets the model to the gear that the server has sent.</summary>
    public void ResetOnlyVisual() => Visual = BuildModel(_serverData, newItem: null);

    public string GetVisualWithoutWeapon() =>
        BuildModel(
            ExcludeWeaponsIds(_serverData.EquippedVisualItems ?? []),
            GetVisualItemsRarity(selectTransmogData: null),
            CollectAppliedOverrides(ExcludeWeaponsSlots(ArtifactSlots), newItem: null),
            new(isNeedOpenVisor: true, lodLevel: 0)
        );

    public string GetVisualWithLOD0() =>
        modelSettings.Value.GetCorrectModelParts(
            HeroVisual,
            out _,
            _characterConfig,
            new(lodLevel: 0),
            modelOverrideData: null
        );

    /// <param name="newItem">
    /// An additional item, which is in the record but not in the slots yet; null if there is none.
    /// </param>
    string BuildModel(PlayerUnitDto record, ItemArtifact newItem)
    {
        var rarities = GetVisualItemsRarity(selectTransmogData: null);
        if (newItem != null)
            ExtractUsedVisualItemsWithRarity(rarities, newItem, selectTransmogData: null);
        return BuildModel(
            record.EquippedVisualItems ?? [],
            rarities,
            CollectAppliedOverrides(ArtifactSlots, newItem),
            new()
        );
    }

    string BuildModel(
        List<string> visualIds,
        Dictionary<string, RarityInfo> rarities,
        ModelOverrideData overrides,
        AdditionalUnitLoadSettings options
    )
    {
        var parts = modelConstructor.GetCharacterPartData(visualIds, IsWoman, rarities, options);
        return modelSettings.Value.GetCorrectModelParts(parts, out _, _characterConfig, options, overrides);
    }

    /// <summary>
    /// Previews the selected customizations on the hero. The preview ends with <see cref="ResetOnlyVisual"/> or the
    /// next update from the server.
    /// </summary>
    /// <param name="getRarityFromModelName">The new skins get the rarity effect of this model part.</param>
    public void ChangeModel(
        SelectTransmogData selectTransmogData,
        SelectColorData selectColorData,
        SelectPatternData selectPatternData,
        List<string> newSkins,
        string getRarityFromModelName,
        List<string> resetSkinVisualIds
    )
    {
        var overrides = CollectModelOverrides(
            ArtifactSlots,
            itemArtifact: null,
            selectColorData,
            selectTransmogData,
            IsWoman,
            selectPatternData
        );
        var options = new AdditionalUnitLoadSettings();
        var rarities = GetVisualItemsRarity(selectTransmogData);
        var visualIds = GetEquippedItemsExcludeResettedSkins(_serverData.EquippedVisualItems ?? [], resetSkinVisualIds);

        // This also adds the rarity effects of the parts to the options.
        var parts = modelConstructor.GetCharacterPartData(visualIds, IsWoman, rarities, options);
        if (
            selectTransmogData?.PartOverrideData is { } transmog
            && rarities.TryGetValue(transmog.TargetVisualId, out var transmogRarity)
        )
            options.RarityInfos.TryAdd(transmog.TargetModelName, transmogRarity);

        var skinRarity =
            options.RarityInfos.GetValueOrDefault(getRarityFromModelName ?? "")
            ?? overrides.PartOverrides.Find(part => part.TargetModelName == getRarityFromModelName)?.RarityInfo;
        newSkins ??= [];
        var skinRarities = skinRarity == null ? [] : newSkins.Distinct().ToDictionary(skin => skin, _ => skinRarity);
        overrides.SkinOverrides = modelConstructor.GetCharacterModelString(
            newSkins,
            IsWoman,
            skinRarities,
            options,
            isNeedExcludeHMN: true
        );
        Visual = modelSettings.Value.GetCorrectModelParts(parts, out _, _characterConfig, options, overrides);
    }

    public List<string> GetEquippedItemsExcludeResettedSkins(
        List<string> equippedVisualItems,
        List<string> resetSkinSlots
    ) => equippedVisualItems.FindAll(id => resetSkinSlots == null || !resetSkinSlots.Contains(id));

    public OrderedDictionary<ArtifactSlot, ArtifactSlotData> ExcludeWeaponsSlots(
        OrderedDictionary<ArtifactSlot, ArtifactSlotData> artifactSlots
    ) => new(artifactSlots.Where(slot => !IsHand(slot.Key)));

    public List<string> ExcludeWeaponsIds(List<string> listOfVisualIds) =>
        listOfVisualIds.FindAll(id =>
            dynamicConfig.FindFirstArtifactWithVisualId(id) is not { } item || !IsHand(item.Slot)
        );

    static bool IsHand(ArtifactSlot slot) => slot is ArtifactSlot.MAIN_HAND or ArtifactSlot.OFF_HAND;

    // ---- rarities ----

    /// <summary>Returns the rarity effects of the hero's gear, by visual id.</summary>
    public Dictionary<string, RarityInfo> GetVisualItemsRarity(SelectTransmogData selectTransmogData)
    {
        var result = new Dictionary<string, RarityInfo>();
        foreach (var slot in ArtifactSlots.Values)
            if (slot is { Artifact: { } item, IsSecondHand: false })
                ExtractUsedVisualItemsWithRarity(result, item, selectTransmogData);
        return result;
    }

    /// <summary>Adds the rarity effect of an item to the result, for the item itself and for its skins.</summary>
    public void ExtractUsedVisualItemsWithRarity(
        Dictionary<string, RarityInfo> result,
        ItemArtifact item,
        SelectTransmogData selectTransmogData
    )
    {
        var config = item.Config;
        string visualId =
            selectTransmogData?.ArtifactType == config.Type
                ? selectTransmogData.PartOverrideData.TargetVisualId
                : item.GetVisualId();
        bool hasRarityEffect = clientConfigs.Value.RaritiesConfig.TryGetRarity(
            visualId,
            config.Type,
            config.Rarity,
            config.IsPvp,
            config.Level,
            out var look
        );
        if (!hasRarityEffect)
            return;

        var rarity = new RarityInfo { Rarity = config.Rarity, RaritySetData = look };
        result[visualId] = rarity;
        // The visual id of a skin is the same as the id of its template.
        foreach (var skin in item.GetCustomizationData()?.Skins ?? [])
            result[skin.SkinTemplate] = rarity;
    }

    // ---- dyes, transmogs and patterns ----

    /// <summary>Collects the applied customizations, without those that the player has only selected.</summary>
    ModelOverrideData CollectAppliedOverrides(
        OrderedDictionary<ArtifactSlot, ArtifactSlotData> artifactSlots,
        ItemArtifact newItem
    ) =>
        CollectModelOverrides(
            artifactSlots,
            newItem,
            selectedColor: null,
            selectTransmogData: null,
            IsWoman,
            selectPatternData: null
        );

    /// <param name="itemArtifact">A previewed item, which replaces the one in its slot; null for none.</param>
    public ModelOverrideData CollectModelOverrides(
        OrderedDictionary<ArtifactSlot, ArtifactSlotData> artifactSlots,
        ItemArtifact itemArtifact,
        SelectColorData selectedColor,
        SelectTransmogData selectTransmogData,
        bool isWoman,
        SelectPatternData selectPatternData
    )
    {
        var overrides = modelOverrideFactory.Create();
        foreach (var item in GetVisibleItems(artifactSlots, itemArtifact))
        {
            var type = item.Config.Type;
            var transmog = selectTransmogData?.ArtifactType == type ? selectTransmogData.PartOverrideData : null;
            CollectColors(
                overrides.ColorOverrides,
                item,
                selectedColor?.ArtifactType == type ? selectedColor : null,
                transmog,
                isWoman
            );

            if (transmog != null)
                overrides.PartOverrides.Add(transmog);
            else if (item.TryGetPartModifications(out var part, isWoman))
                overrides.PartOverrides.Add(part);

            if (selectPatternData?.ArtifactType == type)
            {
                if (selectPatternData.PatternOverride != null)
                    overrides.PatternOverride.Add(selectPatternData.PatternOverride);
            }
            else if (item.TryGetPatternModifications(out var pattern, isWoman))
            {
                if (transmog != null)
                    pattern.ModelName = transmog.TargetModelName;
                overrides.PatternOverride.Add(pattern);
            }
        }
        return overrides;
    }

    /// <summary>
    /// Returns the hero's own items, with the previewed item instead of the one in its slot, or at an earlier empty
    /// slot. The order has no effect, because overrides are found by model name.
    /// </summary>
    static IEnumerable<ItemArtifact> GetVisibleItems(
        OrderedDictionary<ArtifactSlot, ArtifactSlotData> artifactSlots,
        ItemArtifact previewed
    )
    {
        bool isPreviewedPending = previewed != null;
        foreach (var own in artifactSlots.Values.Select(slot => slot.OriginalArtifact))
        {
            bool isShown = own != null && own.Config.Slot != previewed?.Config.Slot;
            if (isShown)
                yield return own;
            else if (isPreviewedPending)
            {
                isPreviewedPending = false;
                yield return previewed;
            }
        }
    }

    static void CollectColors(
        List<ColorOverrideData> result,
        ItemArtifact item,
        SelectColorData selection,
        PartOverrideData transmog,
        bool isWoman
    )
    {
        if (selection is { IsNeedResetColor: true })
            return;

        var selected = selection?.ColorOverrideData ?? [];
        if (!item.TryGetColorModifications(out var own, isWoman))
        {
            result.AddRange(selected);
            return;
        }

        // The selected colours replace those of the same layers. If the item has none of these layers, they are added.
        bool isAnyReplaced = own.Exists(color => selected.Exists(choice => choice.LayerIndex == color.LayerIndex));
        if (!isAnyReplaced)
            result.AddRange(selected);
        foreach (var color in own) // These objects were created above, so the item itself does not change.
        {
            color.LayerColor =
                selected.FindLast(choice => choice.LayerIndex == color.LayerIndex)?.LayerColor ?? color.LayerColor;
            if (transmog != null)
                color.ModelName = transmog.TargetModelName;
        }
        result.AddRange(own);
    }
}
