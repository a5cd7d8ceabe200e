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
        string look = _skinStorage.TargetVisualId;
        var (model, isPvp) = transmog switch
        {
            null => (item.GetPartModelName(), item.GetIsPvP()),
            ItemTransmog_clear => (item.GetOriginalPartModelName(), item.Config.IsPvp),
            _ => (
                transmog.GetModelName(item.IsArtifactForWoman()),
                transmog.GetInventoryItemDto()?.IsPvp ?? item.GetIsPvP()
            ),
        };

        var picked = _skinStorage
            .SelectedSkins.Where(pick =>
                pick.Value is ItemSkin_clear || pick.Value?.IsSkinCanByApplyedToItem(look) == true
            )
            .ToDictionary();
        var newSkins = picked.Values.Where(skin => skin is not ItemSkin_clear).Select(skin => skin.VisualId).ToList();
        var resetSkins = new List<string>();
        var returned = new List<ItemBase>();
        foreach (var (slot, used) in item.UsedSkins)
        {
            var pick = picked.GetValueOrDefault(slot);
            bool isTakenOff = pick is ItemSkin_clear || pick == null && !used.IsSkinCanByApplyedToItem(look);
            if (isTakenOff)
                resetSkins.Add(used.VisualId);
            if (isTakenOff || pick != null && !pick.EqualsByItemId(used))
                returned.Add(used);
        }

        _gameMessenger.RaiseEvent(new SynchronizeUnitModelSignal());
        hero.ChangeModel(
            GetTransmogData(item, look, isPvp),
            GetColorData(item, model, look, isPvp),
            GetPatternData(item, model),
            newSkins,
            model,
            resetSkins
        );
        _skinStorage.UpdatePrice(item, resetSkins, returned);
        Raise(PROFILE_UPDATE_UNIT);
    }

    SelectTransmogData GetTransmogData(ItemArtifact item, string look, bool isPvp)
    {
        if (_skinStorage.SelectedTransmog is not { } transmog)
            return null;
        var own = item.GetVisualArtifactConfig();
        _clientConfigs.Value.RaritiesConfig.TryGetRarity(
            look,
            item.ArtifactType,
            item.ItemRarity,
            isPvp,
            item.ItemLevel,
            out var raritySet
        );
        var part = PartOverrideData.CreateReplacement(
            own,
            transmog is ItemTransmog_clear ? own : transmog.GetArtifactConfig(),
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
        ?? _skinStorage.GetDyeItem(item.GetDyeTemplateId(0))
        ?? _skinStorage.GetDyeItem(item.GetDefaultDyeId());

    SelectColorData GetColorData(ItemArtifact item, string model, string look, bool isPvp) =>
        GetNecessaryDyeItem(item) switch
        {
            null => null,
            ItemDye_clear => new() { ArtifactType = item.ArtifactType, IsNeedResetColor = true },
            var dye => new()
            {
                ArtifactType = item.ArtifactType,
                ColorOverrideData =
                [
                    .. dye.GetColor(item.ArtifactType, isPvp, look)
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
