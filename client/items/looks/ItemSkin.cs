namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>Another look for a part of a piece of equipment; it fills one of the piece's skin slots.</summary>
public class ItemSkin : ItemBaseStackable
{
    readonly VisualItemTemplate _config;
    readonly SkinConfig _skinConfig;

    public ItemSkin(InventoryItemDto record, DynamicConfig cfg,
        SpecialReactiveProperty<ClientConfigs> clientConfigs, Formulas formulas, ItemFactory itemFactory)
        : base(formulas, itemFactory)
    {
        if (record == null) return;
        _serverData.Add(record);
        if (!cfg.TryGetVisualItemTemplate(record.TemplateId, out _config))
            VantorLog.LogError(LogCategory.PLAYER_STATE, $"Config for skin item: {record.TemplateId} not found");
        else if (!clientConfigs.Value.Skins.GetSkin(_config.VisualId, out _skinConfig))
            VantorLog.LogError(LogCategory.PLAYER_STATE, $"Visual Config for: {_config.VisualId} not found");
    }

    public override ItemType ItemType => ItemType.SKIN;
    public override string ItemId => _config?.Id;
    public override string Uid => IsWithoutServerData ? "" : GetFirstItem().Id;
    public override long BaseItemCount { get => _serverData.Count; set { } }
    public override Rarity ItemRarity => _config?.Rarity ?? Rarity.None;
    public override int ItemLevel => -1;
    public override bool IsVisible => true;
    public override string MainCategory => _config?.MainCategory;
    public override string SubCatagory => _config?.SubCategory;
    public override string ItemIcon => $"{_skinConfig?.Icon}";
    public override string ItemIconSmall => ItemIcon;
    public override string ItemNameLocalized => _skinConfig?.Name.Translate() ?? "";
    public override string LocalizedDescription => _skinConfig?.Description.Translate() ?? "";

    /// <summary>The slots that the skin fits.</summary>
    public virtual List<string> CustomizationType => _config?.CompatibleSlots ?? [];

    /// <summary>The first of these slots that the skin fits or, if there is none, its own first one.</summary>
    public bool GetUsedSkinSlot(List<string> skinSlots, out string slotType)
    {
        slotType = skinSlots?.Find(CustomizationType.Contains) ?? CustomizationType.FirstOrDefault("");
        return CustomizationType.Count > 0;
    }

    public bool IsSkinCanByApplyedToItem(string visualId) => _skinConfig?.BannedItems.Contains(visualId) != true;

    public sealed class Factory : Factory<InventoryItemDto, ItemSkin>;
}

/// <summary>Stands among the skins for taking off the one in a slot.</summary>
public sealed class ItemSkin_clear(string skinSlotId, Formulas formulas, ItemFactory itemFactory) : ItemSkin(null, null, null, formulas, itemFactory)
{
    public override string ItemId => "reset_skin";
    public override List<string> CustomizationType { get; } = [skinSlotId];

    public sealed class FactoryClear : Factory<string, ItemSkin_clear>;
}
