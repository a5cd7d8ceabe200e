/*
 * Joins a server record, which holds the id and count, with configs that supply the texts,
 * categories, limits and sounds of a spell. ItemFactory.GetSpell creates it through the nested
 * Factory, and only if a spell config exists. The count lives in the record itself, not in a copy
 * here. To answer IsFull, the item passes itself to ItemHelper, which reads its id, count and
 * limit back.
 */
namespace Korvo.Game.DTO;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Settings.Content;

/// <summary>A spell that the player owns some copies of, takes into battle in a slot, and uses up by casting it.</summary>
public sealed class SpellItem : ItemBase, IHaveItemAudioEvents
{
    readonly InventoryItemDto _serverData;
    readonly PlayerSpellDTO _spellConfig;
    readonly CurrencyTemplateDto _currencyConfig;
    /// <summary>
    /// May be null, which GetSoundEvent answers with a default event.
    /// </summary>
    readonly SpellConfig _clientSpellConfig;
    readonly PlayerLimits _playerLimits;
    readonly ItemHelper _itemHelper;

    public SpellItem(
        InventoryItemDto serverData, PlayerSpellDTO spellConfig, CurrencyTemplateDto currencyConfig, SpellConfig clientSpellConfig,
        Formulas formulas, PlayerLimits playerLimits, ItemFactory itemFactory, ItemHelper itemHelper) : base(formulas, itemFactory)
    {
        (_serverData, _spellConfig, _currencyConfig, _clientSpellConfig) = (serverData, spellConfig, currencyConfig, clientSpellConfig);
        (_playerLimits, _itemHelper) = (playerLimits, itemHelper);
        // Reads the currency config at once, so it must not be null. Both GetCurrency methods of
        // ItemFactory return before GetSpell if there is none.
        _sellCount = currencyConfig.SellCost;
    }

    /// <summary>The spell is in one of the slots that go into battle.</summary>
    public bool IsSpellInSlot;
    /// <summary>-1 unless this very item is what a slot shows.</summary>
    public int SlotIndex = -1;

    public override ItemType ItemType => ItemType.SPELL;
    public override string ItemIcon => _spellConfig.Icon;
    public override string ItemIconSmall => _spellConfig.Icon;
    /// <summary>
    /// Writing changes the record given to the constructor, so its other holders and callers of
    /// GetDto see the new count.
    /// </summary>
    public override long BaseItemCount { get => _serverData.Count; set => _serverData.Count = value; }
    public override Rarity ItemRarity => Rarity.Common;
    public override string Uid => _serverData.Id;
    public override string ItemId => _spellConfig.Id;
    public override string MainCategory => _currencyConfig.MainCategory;
    public override string SubCatagory => _currencyConfig.SubCategory;
    public override bool IsVisible => _currencyConfig.IsVisible;
    public override int ItemLevel => _currencyConfig.Level;
    public override string ItemNameLocalized => ShowIdRatherName ? ItemId : _spellConfig.Name.Translate();
    public override string LocalizedDescription => _spellConfig.Description.Translate();
    public override string LocalizedShortDescription => "spell_shortdesc".Translate();
    /// <summary>
    /// ItemHelper finds the owned count in SpellStorage by ItemId, so the answer depends on more
    /// than this object's own count.
    /// </summary>
    public override bool IsFull => _itemHelper.IsFull(this);
    public override int RequestReplaceCost => _currencyConfig.EnergyForReplacement;
    /// <summary>
    /// A fake item gets the default limit without asking the player's limits.
    /// </summary>
    public override long Limit => IsFakeItem ? PlayerLimits.DEFAULT_LIMIT : _playerLimits.GetResourceLimit(ItemId);

    public bool IsEmpty => ItemCount == 0;
    /// <summary>
    /// With 3 copies outside the slots only this is true, in a slot only IsNeedShowActiveStatus,
    /// and with 0 copies neither.
    /// </summary>
    public bool ShowDraggablePart => !IsSpellInSlot && ItemCount > 0;
    public bool IsNeedShowActiveStatus => IsSpellInSlot && ItemCount > 0;

    public InventoryItemDto GetDto() => _serverData;

    public EventReference GetSoundEvent(ItemSoundEventType type) => type switch
    {
        ItemSoundEventType.StartCollectSound => _clientSpellConfig?.StartCollectSoundEvent ?? default,
        ItemSoundEventType.EndCollectSound => _clientSpellConfig?.EndCollectSoundEvent ?? default,
        _ => default,
    };

    /// <summary>
    /// The first four types are the arguments of Create, in the constructor's order. Callers do not
    /// pass the other four parameters.
    /// </summary>
    public sealed class Factory : Factory<InventoryItemDto, PlayerSpellDTO, CurrencyTemplateDto, SpellConfig, SpellItem>;
}
