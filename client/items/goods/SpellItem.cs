namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>A spell. The player takes it into battle in a slot, and each cast uses up one copy.</summary>
public class SpellItem : ItemBase, IHaveItemAudioEvents
{
    /// <summary>Whether the player takes the spell into battle. Also true of its item in the list of all spells.</summary>
    public bool IsSpellInSlot;

    /// <summary>The slot that shows this item; -1 for the items in the list of all spells.</summary>
    public int SlotIndex = -1;

    readonly InventoryItemDto _serverData;
    readonly PlayerSpellDTO _spellConfig = new();

    /// <summary>The spell's row among the currencies, because the server sends spells as currencies.</summary>
    readonly CurrencyTemplateDto _currencyConfig = new();
    readonly SpellConfig _clientSpellConfig;
    readonly ItemHelper _itemHelper;

    /// <summary>Creates a placeholder object for an empty slot.</summary>
    [Unused]
    public SpellItem(bool isEmptySpell)
        : base(ItemContext.Empty()) => IsShortcutSpell = isEmptySpell;

    public SpellItem(
        InventoryItemDto serverData,
        PlayerSpellDTO spellConfig,
        CurrencyTemplateDto currencyConfig,
        SpellConfig clientSpellConfig,
        ItemContext context,
        ItemHelper itemHelper
    )
        : base(context)
    {
        _serverData = serverData;
        _spellConfig = spellConfig;
        _currencyConfig = currencyConfig;
        _clientSpellConfig = clientSpellConfig;
        _itemHelper = itemHelper;
        CharacteristicsContainer = new(
            context.Config,
            context.Formulas,
            spellConfig.Characteristics,
            isNeedShowCompareValuesAsResultValues: false,
            isNeedReplaceValueByLabel: false
        );
        _sellCount = currencyConfig.SellCost;
    }

    public override ItemType ItemType => ItemType.SPELL;
    public override string ItemIcon => _spellConfig.Icon;
    public override string ItemIconSmall => _spellConfig.Icon;
    public override long BaseItemCount
    {
        get => _serverData?.Count ?? 0;
        set => _serverData?.Count = value;
    }
    public override Rarity ItemRarity => Rarity.Common;
    public override string Uid => _serverData?.Id;
    public override string ItemId => _spellConfig.Id;
    public override string MainCategory => _currencyConfig.MainCategory;
    public override string SubCatagory => _currencyConfig.SubCategory;
    public override bool IsVisible => _currencyConfig.IsVisible;
    public override int ItemLevel => _currencyConfig.Level;
    public override string ItemNameLocalized => GetNameOrId(_spellConfig.Name);
    public override string LocalizedDescription => SpellDescription;
    public override string LocalizedShortDescription => "spell_shortdesc".Translate();

    [Unused]
    public override bool IsFull => _itemHelper?.IsFull(this) ?? false;
    public override int RequestReplaceCost => _currencyConfig.EnergyForReplacement;
    public override long Limit => StorageLimit;

    [Unused]
    public bool IsShortcutSpell { get; }
    public CharacteristicsContainer CharacteristicsContainer { get; } = new();

    /// <summary>Seconds of a battle until the slot of the spell can be used again.</summary>
    public float Cooldown => _spellConfig.Cooldown;

    /// <summary>In cells.</summary>
    public float Radius => _spellConfig.Radius;
    public string SpellDescription => GetText(_spellConfig.Description);

    /// <summary>Whether the player has none of this spell.</summary>
    public bool IsEmpty => ItemCount == 0;
    public bool ShowDraggablePart => !IsSpellInSlot && ItemCount > 0;
    public bool IsNeedShowActiveStatus => IsSpellInSlot && ItemCount > 0;

    public string LocalizedLogsDescription => GetText(_spellConfig.LogDescription);
    public Color LogsColor =>
        Color.TryParse(_spellConfig.LogDescriptionColor.AsSpan().TrimStart('#'), out var color) ? color : Color.White;
    public SpellLogType LogDescriptionType => _spellConfig.LogDescriptionType;

    public InventoryItemDto GetDto() => _serverData;

    /// <summary>
    /// Compares two spells. Spells that the player owns come first, then spells with a higher level and count. Other
    /// items are compared by type.
    /// </summary>
    public override int CompareValues(ItemBase other)
    {
        if (other is not SpellItem)
            return base.CompareValues(other);
        int order = (other.ItemCount > 0, other.ItemLevel, other.ItemCount).CompareTo(
            (ItemCount > 0, ItemLevel, ItemCount)
        );
        return order != 0 ? order : string.CompareOrdinal(ItemId, other.ItemId);
    }

    public EventReference GetSoundEvent(ItemSoundEventType type) =>
        type.ChooseSound(_clientSpellConfig?.StartCollectSoundEvent, _clientSpellConfig?.EndCollectSoundEvent);

    public sealed class Factory
        : Factory<InventoryItemDto, PlayerSpellDTO, CurrencyTemplateDto, SpellConfig, SpellItem>;
}
