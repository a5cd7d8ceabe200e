namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>The whole look of another piece of equipment; putting it on uses up such a piece.</summary>
public class ItemTransmog : ItemBase
{
    readonly TransmogTemplateDto _transmogConfig;
    readonly ArtifactConfig _artifactVisualConfig;
    readonly ItemArtifactDTO _artifactDto;
    readonly ArtifactsStorage _artifactsStorage;

    public ItemTransmog(
        TransmogTemplateDto template, DynamicConfig cfg, SpecialReactiveProperty<ClientConfigs> clientConfigs,
        ArtifactsStorage artifactsStorage, Formulas formulas, ItemFactory itemFactory)
        : base(formulas, itemFactory)
    {
        if (template == null) return;
        (_transmogConfig, _artifactsStorage) = (template, artifactsStorage);
        _artifactVisualConfig = clientConfigs.Value.ArtifactsConfig.GetArtifact(template.VisualId);
        if (_artifactVisualConfig == null) VantorLog.LogError(LogCategory.PLAYER_STATE, $"Artifact config for transmog item: {template.VisualId} not found");
        _artifactDto = cfg.FindFirstArtifactWithVisualId(template.VisualId);
    }

    public override ItemType ItemType => ItemType.TRANSMOG;
    public override string ItemId => _transmogConfig.Id;
    public override string Uid => ItemId;
    public override long BaseItemCount { get => Owned.Sum(item => item.Count); set { } }
    public override Rarity ItemRarity => Rarity.None;
    public override int ItemLevel => 1;
    public override bool IsVisible => true;
    public override string MainCategory => "exception_sub_category";
    public override string SubCatagory => MainCategory;
    public override string ItemIcon => $"{_artifactVisualConfig?.Icon}";
    public override string ItemNameLocalized => "";
    public override string LocalizedDescription => "";

    List<ItemArtifact> Owned => _artifactsStorage?.GetArtifactsWithVisualId(GetTransmogVisualId()) ?? [];

    public string GetTransmogVisualId() => _transmogConfig.VisualId;
    public string GetModelName(bool isWoman) => _artifactVisualConfig?.GetPartData(isWoman)?.ModelName;
    public bool IsPvp() => _artifactDto?.IsPvp ?? false;

    /// <summary>The piece that would be used up: the one that the player will miss least.</summary>
    public ItemArtifact GetUsedArtifact() =>
        Owned.MinBy(item => (int)item.ItemRarity + (item.GetCustomizationData()?.Rune != null ? 10 : 0) + (item.IsHaveVisualCustomization ? 100 : 0));

    public sealed class Factory : Factory<TransmogTemplateDto, ItemTransmog>;
}

/// <summary>Stands among the looks for giving a piece its own one back.</summary>
public sealed class ItemTransmog_clear(Formulas formulas, ItemFactory itemFactory) : ItemTransmog(null, null, null, null, formulas, itemFactory)
{
    public override string ItemId => "reset_transmog";

    public sealed class FactoryClear : Factory<ItemTransmog_clear>;
}
