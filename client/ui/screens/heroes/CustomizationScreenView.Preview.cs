/*
 * Rebuilds the preview of the hero's model, and the price, after the player selects a transmog,
 * dye, skin or pattern. ChangeHeroModel reads the whole selection from _skinStorage, not just the
 * latest change, and works out the resulting shape and skins. GetTransmogData, GetColorData and
 * GetPatternData turn the rest into overrides for that shape. A null selection means that the
 * player chose nothing for that part, while a _clear item asks for its removal. BuySkin later
 * builds its request from the same selection.
 */
namespace Korvo.Game.ProfileWindow;

using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Settings.Models;
using static Korvo.Const.UIEvents.UIEventsName;

// Shows the selected changes on the hero's model before the player buys them.
public sealed partial class CustomizationScreenView
{
    void ChangeHeroModel()
    {
        if (Hero is not { } hero || Item is not { } item)
            return;

        var transmog = _skinStorage.SelectedTransmog;
        string visualId = _skinStorage.TargetVisualId;
        // Without a selected transmog the item keeps the shape it has now, which may come from an
        // earlier transmog. ItemTransmog_clear goes back to the item's own model and its own PvP
        // flag. Its case must stay above the general one, which would match it too.
        var (model, isPvp) = transmog switch
        {
            null => (item.GetPartModelName(), item.GetIsPvP()),
            ItemTransmog_clear => (item.GetOriginalPartModelName(), item.Config.IsPvp),
            _ => (
                transmog.GetModelName(item.IsArtifactForWoman()),
                transmog.GetInventoryItemDto()?.IsPvp ?? item.GetIsPvP()
            ),
        };

        // Skins that do not fit the new shape are ignored.
        var selectedSkins = _skinStorage
            .SelectedSkins.Where(selected =>
                selected.Value is ItemSkin_clear || selected.Value?.IsSkinCanByApplyedToItem(visualId) == true
            )
            .ToDictionary();
        // A cleared slot has no skin to put on. It reaches the model through resetSkins instead.
        var newSkins = selectedSkins
            .Values.Where(skin => skin is not ItemSkin_clear)
            .Select(skin => skin.VisualId)
            .ToList();

        var resetSkins = new List<string>();
        var returnedSkins = new List<ItemBase>();
        foreach (var (slot, currentSkin) in item.UsedSkins)
        {
            // Null if nothing is selected for this slot, or if the selected skin was dropped
            // above. For example, if the hero wears skin A: selecting B returns A without a reset,
            // because B takes its place; clearing the slot resets and returns A; selecting nothing
            // keeps A, unless the new shape does not accept it, and then A is also reset and
            // returned.
            var selectedSkin = selectedSkins.GetValueOrDefault(slot);
            bool isRemoved =
                selectedSkin is ItemSkin_clear
                || selectedSkin == null && !currentSkin.IsSkinCanByApplyedToItem(visualId);
            bool isReplaced = selectedSkin != null && !selectedSkin.EqualsByItemId(currentSkin);
            if (isRemoved)
                resetSkins.Add(currentSkin.VisualId);
            // One test for both cases, so that a skin which is removed and also differs from the
            // selected one is returned once.
            if (isRemoved || isReplaced)
                returnedSkins.Add(currentSkin);
        }

        _gameMessenger.RaiseEvent<SynchronizeUnitModelSignal>(null);
        hero.ChangeModel(
            GetTransmogData(item, visualId, isPvp),
            GetColorData(item, model, visualId, isPvp),
            GetPatternData(item, model),
            newSkins,
            model,
            resetSkins
        );
        // Uses the lists computed for the model, so that the price matches what the preview shows.
        _skinStorage.UpdatePrice(item, resetSkins, returnedSkins);
        Raise(PROFILE_UPDATE_UNIT);
    }

    /// <summary>
    /// Returns null if no transmog is selected, or if CreateReplacement gives no part. To clear a
    /// transmog, the item's own config serves as both the source and the replacement.
    /// </summary>
    SelectTransmogData GetTransmogData(ItemArtifact item, string visualId, bool isPvp)
    {
        var transmog = _skinStorage.SelectedTransmog;
        if (transmog == null)
            return null;

        var ownConfig = item.GetVisualArtifactConfig();
        _clientConfigs.Value.RaritiesConfig.TryGetRarity(
            visualId,
            item.ArtifactType,
            item.ItemRarity,
            isPvp,
            item.ItemLevel,
            out var raritySet
        );
        var part = PartOverrideData.CreateReplacement(
            ownConfig,
            transmog is ItemTransmog_clear ? ownConfig : transmog.GetArtifactConfig(),
            item.IsArtifactForWoman(),
            new() { Rarity = item.ItemRarity, RaritySetData = raritySet }
        );
        return part == null ? null : new() { ArtifactType = item.ArtifactType, PartOverrideData = part };
    }

    /// <summary>
    /// The dye that the item will have. If the player has selected none, this is the current or the default dye,
    /// because a new shape resets the colours.
    /// </summary>
    ItemDye GetNecessaryDyeItem(ItemArtifact item) =>
        _skinStorage.SelectedDye
        ?? _skinStorage.GetDyeItem(item.GetDyeTemplateId(layer: 0))
        ?? _skinStorage.GetDyeItem(item.GetDefaultDyeId());

    /// <summary>
    /// Each colour's position in the dye's list is its layer: two colours fill layers 0 and 1. The
    /// overrides name the model of the new shape, so the caller must choose that model first.
    /// </summary>
    SelectColorData GetColorData(ItemArtifact item, string model, string visualId, bool isPvp) =>
        GetNecessaryDyeItem(item) switch
        {
            null => null,
            ItemDye_clear => new() { ArtifactType = item.ArtifactType, IsNeedResetColor = true },
            var dye => new()
            {
                ArtifactType = item.ArtifactType,
                ColorOverrideData =
                [
                    .. dye.GetColor(item.ArtifactType, isPvp, visualId)
                        .Select(
                            (color, layer) =>
                                new ColorOverrideData
                                {
                                    ModelName = model,
                                    LayerColor = color,
                                    LayerIndex = layer,
                                }
                        ),
                ],
            },
        };

    /// <summary>
    /// Unlike the dye, an unselected pattern does not fall back to the current one: the result is
    /// null.
    /// </summary>
    SelectPatternData GetPatternData(ItemArtifact item, string model) =>
        _skinStorage.SelectedPattern switch
        {
            null => null,
            ItemShieldPattern_clear => new() { ArtifactType = item.ArtifactType, IsNeedResetPattern = true },
            var pattern => new()
            {
                ArtifactType = item.ArtifactType,
                PatternOverride = new() { ModelName = model, PatternId = pattern.ItemId },
            },
        };
}
