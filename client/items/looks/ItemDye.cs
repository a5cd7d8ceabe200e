namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>Colours for a piece of equipment.</summary>
public class ItemDye : ItemBaseStackable
{
    readonly DyeTemplateDto _dyeTemplate;
    readonly DyeConfig _dyeConfig;

    public ItemDye(InventoryItemDto record, DynamicConfig cfg, SpecialReactiveProperty<ClientConfigs> clientConfigs, Formulas formulas, ItemFactory itemFactory)
        : base(formulas, itemFactory)
    {
        if (record == null) return;
        _serverData.Add(record);
        var looks = clientConfigs.Value.DyesConfig;
        if (!cfg.TryGetDyeTemplate(record.TemplateId, out _dyeTemplate))
            VantorLog.LogError(LogCategory.PLAYER_STATE, $"Template for dye {record.TemplateId} not found.");
        else if (!looks.TryGetDye(_dyeTemplate.Id, out _dyeConfig))
        {
            looks.TryGetDye("default", out _dyeConfig);
            VantorLog.LogError(LogCategory.PLAYER_STATE, $"Visual config for dye {_dyeTemplate.Id} not found. Using default.");
        }
    }

    public override ItemType ItemType => ItemType.DYE;
    public override string ItemId => _dyeTemplate?.Id;
    public override string Uid => IsWithoutServerData ? "" : GetFirstItem().Id;
    public override long BaseItemCount { get => IsWithoutServerData ? 0 : GetFirstItem().Count; set => GetFirstItem().Count = value; }
    public override Rarity ItemRarity => Rarity.None;
    public override int ItemLevel => -1;
    public override bool IsVisible => true;
    public override string MainCategory => _dyeTemplate?.MainCategory;
    public override string SubCatagory => _dyeTemplate?.SubCategory;
    public override string ItemIcon => $"{_dyeConfig?.DyeIcon}";
    public override string ItemIconSmall => $"{_dyeConfig?.DyeIconSmall}";
    public override string ItemNameLocalized => _dyeConfig?.Name?.Translate() ?? "";
    public override string LocalizedDescription => _dyeConfig?.Description?.Translate() ?? "";

    public sealed class Factory : Factory<InventoryItemDto, ItemDye>;
}

/// <summary>Stands among the dyes for washing one out.</summary>
public sealed class ItemDye_clear(Formulas formulas, ItemFactory itemFactory) : ItemDye(null, null, null, formulas, itemFactory)
{
    public override string ItemId => "reset_color";

    public sealed class FactoryClear : Factory<ItemDye_clear>;
}
