namespace Korvo.Game.DTO;

using Korvo.Core.DataProvider;
using Korvo.Game.Controllers;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;

/// <summary>
/// Whatever the player can own, win, pay or be shown: equipment, money, spells, chests and all the rest. Views and storages
/// know items only in this form; <see cref="ItemFactory"/> makes them from the server's records.
/// </summary>
public abstract class ItemBase(Formulas formulas, ItemFactory itemFactory)
{
    /// <summary>For developers: names are replaced by ids.</summary>
    public static bool ShowIdRatherName;

    /// <summary>Whether the inventory keeps the item under its own id instead of that of its template.</summary>
    public bool IsStoredAsUID;

    protected long _sellCount;

    ItemBase _costItem;
    ShortItemDto _costDto;
    string _modifierId;
    ModifierTargetType _modifierTargetType;

    /// <summary>Stands for an amount, such as a price, and not for something that the player owns.</summary>
    public bool IsFakeItem { get; set; }

    public abstract ItemType ItemType { get; }
    public abstract string ItemIcon { get; }
    /// <summary>The amount before anything modifies it.</summary>
    public abstract long BaseItemCount { get; set; }
    public abstract Rarity ItemRarity { get; }
    /// <summary>The id of the very thing that the player owns.</summary>
    public abstract string Uid { get; }
    /// <summary>The id of the template.</summary>
    [IsKey] public abstract string ItemId { get; }
    public virtual bool IsSupportBaseId => false;
    public virtual string BaseId => ItemId;
    public abstract string MainCategory { get; }
    public abstract string SubCatagory { get; }
    public abstract bool IsVisible { get; }
    public abstract int ItemLevel { get; }
    public virtual bool HideLevel => false;
    public abstract string ItemNameLocalized { get; }
    public abstract string LocalizedDescription { get; }
    public virtual string LocalizedShortDescription => ItemNameLocalized;
    public virtual bool IsFull => false;
    public virtual string ItemIconSmall => "";
    public virtual bool IsLocked => false;
    /// <summary>The energy for which a citizen takes the item instead of another.</summary>
    public virtual int RequestReplaceCost => 0;
    /// <summary>What it costs to ask the clan for the item.</summary>
    public virtual int AidRequestCost => 0;
    public virtual long Limit => PlayerLimits.DEFAULT_LIMIT;
    public virtual List<long> CountWithLimit => [ItemCount, Limit];
    /// <summary>For rewards whose amount is not certain.</summary>
    public virtual bool IsMinEqualMax => true;
    public virtual bool IsShowMinCount => false;

    /// <summary>The amount to show and to compare with. It follows the player's modifiers, if any are set for it.</summary>
    public long ItemCount { get => IsModified ? ModifiedItemCount : BaseItemCount; set => BaseItemCount = value; }
    public long ModifiedItemCount => (long)Math.Round(formulas.GetModifiedValue(_modifierTargetType, _modifierId, 0, MathGroup.general, BaseItemCount));
    public bool IsModified => !string.IsNullOrEmpty(_modifierId);

    public virtual bool IsCanBeSold => GetCostItem() != null;
    public virtual long CostValue => GetCostItem()?.ItemCount ?? 0;
    public virtual string CostIcon => GetCostItem()?.ItemIconSmall ?? "";
    public virtual ShortItemDto CostItemDto => _costDto;
    public ItemBase Self => this;

    public virtual void Update(ShortItemDto dto) { }
    public virtual void Update(ChanceShortItemDto dto) { }

    public void SetCountModifyParameters(ModifierTargetType targetType, string modifierId) => (_modifierTargetType, _modifierId) = (targetType, modifierId);

    public void MakeFake() => IsFakeItem = true;

    /// <summary>What the item can be sold for; null if nobody buys it.</summary>
    public ItemBase GetCostItem()
    {
        if (_sellCount < 1) return null;
        _costDto ??= new() { Type = ItemType.COIN, Id = PlayerCurrencies.SOFT, Value = _sellCount };
        return _costItem ??= itemFactory.GetItem(_costDto, null);
    }

    public bool EqualsByItemId(ItemBase item) => EqualsByItemId(item.ItemId);
    public bool EqualsByItemId(string id) => ItemId == id;

    public static bool IsBaseItem(ItemType type) => type == ItemType.BASE_ITEM;
}
