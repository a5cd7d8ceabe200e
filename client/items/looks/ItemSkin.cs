namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Skins;
using Korvo.Settings.Content;

/// <summary>
/// Another appearance for a part of a piece of gear. It takes one of the piece's skin slots, and can be removed
/// again.
/// </summary>
public class ItemSkin : ItemLook
{
    readonly VisualItemTemplate _config;
    readonly SkinConfig _skinConfig;
    readonly RequirementsController _requirementsController;
    readonly SkinStorage _skinStorage;
    bool _isNeedHide;

    public ItemSkin(
        InventoryItemDto record,
        ItemContext context,
        ArtifactsStorage artifactsStorage,
        RequirementsController requirementsController,
        SkinStorage skinStorage
    )
        : base(record, context, artifactsStorage)
    {
        _requirementsController = requirementsController;
        _skinStorage = skinStorage;
        if (record == null) // This entry removes the current skin.
            return;
        if (!context.Config.TryGetVisualItemTemplate(record.TemplateId, out _config))
        {
            LogError($"Config for skin item: {record.TemplateId} not found");
            return;
        }
        if (!context.Looks.Skins.GetSkin(_config.VisualId, out _skinConfig))
            LogError($"Visual Config for: {_config.VisualId} not found");
        SetTemplate(_config.Id, _config.MainCategory, _config.SubCategory, _config.Price);
    }

    public override ItemType ItemType => ItemType.SKIN;
    public override Rarity ItemRarity => _config?.Rarity ?? Rarity.None;
    public override int ItemLevel => -1;
    public override bool IsVisible => IsSkinMakred || !_isNeedHide && IsAvailable;
    public override string ItemIcon => $"{_skinConfig?.Icon}";
    public override string ItemIconSmall => ItemIcon;
    public override string LocalizedShortDescription => "chr_deco_shortdesc".Translate();

    /// <summary>The slots that the skin fits.</summary>
    public virtual List<string> CustomizationType => _config?.CompatibleSlots ?? [];
    public virtual bool IsLimited => _config?.IsLimited ?? false;

    public List<ItemBase> Price => ApplyPrice;
    public string VisualId => _config?.VisualId;

    [Unused]
    public List<string> ModelNames => _skinConfig?.ItemsData.ConvertAll(part => part.PartData?.ModelName) ?? [];

    /// <summary>How many of these skins the player has that are not applied to a piece.</summary>
    public long TotalItemCount => _artifactsStorage.GetSkinCount(ItemId);
    public bool IsRequirementsComplete => _requirementsController.IsRequirementsCompleted(_config?.Requirements);
    public bool IsSkinSelected => _skinStorage.GetSelectedItem(CustomizationType)?.ItemId == ItemId;

    /// <summary>Whether the selected piece has this skin.</summary>
    public bool IsSkinMakred => _isMarked;
    public bool IsCanShowPrice => TotalItemCount == 0 && IsRequirementsComplete && !_isMarked;

    /// <summary>Whether the player has this skin, or can buy it.</summary>
    bool IsAvailable => TotalItemCount != 0 || _config?.Price.Count > 0;

    protected override string NameKey => _skinConfig?.Name;
    protected override string DescriptionKey => _skinConfig?.Description;
    protected override long OwnedCount => TotalItemCount;

    [Unused]
    public override bool IsCanStack() => First?.Status == ItemStatus.NORMAL;

    public void SetHideStatus(bool isHidden) => _isNeedHide = isHidden;

    [Unused]
    public bool IsPriceZero() => !Price.Exists(item => item.ItemCount > 0);

    public bool IsSkinCanByApplyedToItem(string visualId)
    {
        bool isBanned = _skinConfig?.BannedItems.Contains(visualId) == true;
        return !isBanned;
    }

    /// <summary>
    /// Finds the slot that the skin takes: the first of these that it fits, or else its own first one. Returns false if
    /// the skin has no slots.
    /// </summary>
    public virtual bool GetUsedSkinSlot(List<string> skinSlots, out string slotType)
    {
        slotType = skinSlots?.Find(CustomizationType.Contains) ?? CustomizationType.FirstOrDefault("");
        return CustomizationType.Count > 0;
    }

    public sealed class Factory : Factory<InventoryItemDto, ItemSkin>;
}

/// <summary>The entry in the list of skins that removes the skin in a slot.</summary>
public sealed class ItemSkin_clear(
    string skinSlotId,
    ItemContext context,
    ArtifactsStorage artifactsStorage,
    RequirementsController requirementsController,
    SkinStorage skinStorage
) : ItemSkin(record: null, context, artifactsStorage, requirementsController, skinStorage)
{
    public override string ItemId => "reset_skin";
    public override List<string> CustomizationType { get; } = [skinSlotId];

    public sealed class FactoryClear : Factory<string, ItemSkin_clear>;
}
