namespace Korvo.Game.Player;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>A pattern to paint on a shield.</summary>
public class ItemShieldPattern : ItemBaseStackable
{
    readonly PatternTemplateDto _template;
    readonly ShieldPatternConfig _look;

    public ItemShieldPattern(InventoryItemDto record, DynamicConfig cfg,
        SpecialReactiveProperty<ClientConfigs> clientConfigs, Formulas formulas, ItemFactory itemFactory)
        : base(formulas, itemFactory)
    {
        if (record == null) return;
        _serverData.Add(record);
        var looks = clientConfigs.Value.ShieldPatternsConfig;
        if (!cfg.TryGetPatternTemplate(record.TemplateId, out _template))
            VantorLog.LogError(LogCategory.PLAYER_STATE, $"Template for pattern {record.TemplateId} not found.");
        else if (!looks.TryGetPattern(_template.VisualId, out _look))
        {
            looks.TryGetPattern("default", out _look);
            VantorLog.LogError(LogCategory.PLAYER_STATE, $"Visual config for patter {_template.VisualId} not found. Using default.");
        }
    }

    public override ItemType ItemType => ItemType.SHIELD_PATTERN;
    public override string ItemId => _template?.Id;
    public override string Uid => IsWithoutServerData ? "" : GetFirstItem().Id;
    public override long BaseItemCount { get => IsWithoutServerData ? 0 : GetFirstItem().Count; set => GetFirstItem().Count = value; }
    public override Rarity ItemRarity => Rarity.None;
    public override int ItemLevel => 1;
    public override bool IsVisible => true;
    public override string MainCategory => _template?.MainCategory;
    public override string SubCatagory => _template?.SubCategory;
    public override string ItemIcon => $"{_look?.Icon}";
    public override string ItemIconSmall => $"{_look?.IconSmall}";
    public override string ItemNameLocalized => _look?.Name?.Translate() ?? "";
    public override string LocalizedDescription => _look?.Description?.Translate() ?? "";

    public sealed class Factory : Factory<InventoryItemDto, ItemShieldPattern>;
}

/// <summary>Stands among the patterns for taking one off.</summary>
public sealed class ItemShieldPattern_clear(Formulas formulas, ItemFactory itemFactory) : ItemShieldPattern(null, null, null, formulas, itemFactory)
{
    public override string ItemId => "reset_pattern";

    public sealed class FactoryClear : Factory<ItemShieldPattern_clear>;
}
