namespace Korvo.Game.Player;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>Copies the whole appearance of another piece of gear. Applying it uses up such a piece.</summary>
public class ItemTransmog : ItemBase
{
    readonly TransmogTemplateDto _transmogConfig;
    readonly ArtifactConfig _artifactVisualConfig;
    readonly ItemArtifactDTO _artifactDto;
    readonly ArtifactsStorage _artifactsStorage;
    readonly List<ShortItemDto> _priceWithArtifact = [];

    /// <param name="template">Null for the entry that removes the current transmog.</param>
    public ItemTransmog(TransmogTemplateDto template, ItemContext context, ArtifactsStorage artifactsStorage)
        : base(context)
    {
        if (template == null)
            return;
        _transmogConfig = template;
        _artifactsStorage = artifactsStorage;
        _artifactVisualConfig = context.Looks.ArtifactsConfig.GetArtifact(template.VisualId);
        if (_artifactVisualConfig == null)
            LogError($"Artifact config for transmog item: {template.VisualId} not found");

        // Applying the transmog also uses up a piece with this appearance.
        _artifactDto = GetInventoryItemDto();
        if (_artifactDto != null)
            _priceWithArtifact.Add(ItemType.BASE_ITEM.Of(_artifactDto.BID));
        _priceWithArtifact.AddRange(template.Price);
        ApplyPrice = CreateItems(context.Factory, _priceWithArtifact);
    }

    public override ItemType ItemType => ItemType.TRANSMOG;
    public override string ItemId => _transmogConfig.Id;
    public override string Uid => ItemId;
    public override long BaseItemCount
    {
        get => Owned.Sum(item => item.Count);
        set { }
    }
    public override Rarity ItemRarity => Rarity.None;
    public override int ItemLevel => 1;
    public override bool IsVisible => true;
    public override string MainCategory => Categories.CategoryItem.FALLBACK_SUB_CATEGORY;
    public override string SubCatagory => MainCategory;
    public override string ItemIcon => $"{_artifactVisualConfig?.Icon}";
    public override string ItemNameLocalized => "";

    /// <summary>The name of the piece that the transmog copies.</summary>
    public string LookName => GetText(_artifactVisualConfig?.Name);
    public override string LocalizedDescription => "";

    public List<ItemBase> ApplyPrice { get; } = [];

    /// <summary>Whether this transmog is applied to the selected piece.</summary>
    public bool IsTransmogMarked { get; private set; }
    public bool IsNeedShowApplyPrice => !IsTransmogMarked;

    List<ItemArtifact> Owned => _artifactsStorage?.GetArtifactsWithVisualId(GetTransmogVisualId()) ?? [];

    public void SetMarkStatus(bool isMarked) => IsTransmogMarked = isMarked;

    public List<ShortItemDto> GetShortPriceForm() => _priceWithArtifact;

    public string GetTransmogVisualId() => _transmogConfig?.VisualId;

    public string GetModelName(bool isWoman) => _artifactVisualConfig?.GetPartData(isWoman)?.ModelName;

    public bool IsPvp() => _artifactDto?.IsPvp ?? false;

    public ArtifactConfig GetArtifactConfig() => _artifactVisualConfig;

    public ItemArtifactDTO GetInventoryItemDto() =>
        _context.Config.FindFirstArtifactWithVisualId(GetTransmogVisualId());

    /// <summary>
    /// Returns the least valuable of the pieces that could be used up. If two pieces have the same value, prefers the
    /// one without an enchantment.
    /// </summary>
    public ItemArtifact GetUsedArtifact() =>
        Owned.MinBy(item =>
            (
                (int)item.ItemRarity
                    + (item.Customizations.HasFlag(CustomizationKinds.Rune) ? 10 : 0)
                    + (item.IsHaveVisualCustomization ? 100 : 0),
                item.Customizations.HasFlag(CustomizationKinds.Enchantment)
            )
        );

    public sealed class Factory : Factory<TransmogTemplateDto, ItemTransmog>;
}

/// <summary>The entry in the list of transmogs that restores the original appearance.</summary>
public sealed class ItemTransmog_clear(ItemContext context)
    : ItemTransmog(template: null, context, artifactsStorage: null)
{
    string _icon = "";

    public override string ItemId => "reset_transmog";
    public override string ItemIcon => _icon;

    public void SetIcon(string icon) => _icon = icon;

    public sealed class FactoryClear : Factory<ItemTransmog_clear>;
}
