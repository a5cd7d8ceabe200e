namespace Korvo.Game.DTO;

using Korvo.Const;
using Korvo.Core.DataProvider;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.ItemRequests;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>
/// Base class of everything that the player can own, win, pay or see: equipment, currencies, spells, chests and more.
/// <see cref="ItemFactory"/> creates items from the server's records. Better items come first in a sorted list.
/// </summary>
public abstract class ItemBase(ItemContext context) : IComparable<ItemBase>
{
    /// <summary>If true, ids are shown instead of names. For developers.</summary>
    public static bool ShowIdRatherName;

    /// <summary>Whether the inventory stores the item under its own id instead of its template's id.</summary>
    public bool IsStoredAsUID;

    protected readonly ItemContext _context = context;
    protected long _sellCount;

    ItemBase _costItem;
    ShortItemDto _costDto;
    string _modifierId;
    ModifierTargetType _modifierTargetType;

    /// <summary>True if this is only an amount, such as a price. False if the player owns the item.</summary>
    public bool IsFakeItem { get; set; }

    public abstract ItemType ItemType { get; }
    public abstract string ItemIcon { get; }

    /// <summary>The count before the player's modifiers are applied.</summary>
    public abstract long BaseItemCount { get; set; }
    public abstract Rarity ItemRarity { get; }

    /// <summary>The id of this piece. No two pieces that the player owns have the same id.</summary>
    public abstract string Uid { get; }

    /// <summary>The id of the template.</summary>
    [IsKey]
    public abstract string ItemId { get; }
    public virtual bool IsSupportBaseId => false;

    /// <summary>Whether this represents a required piece of equipment for which any rarity is allowed.</summary>
    public virtual bool ShowAnyRarityTooltip => false;

    /// <summary>Whether this represents a required piece of equipment for which a minimum rarity is set.</summary>
    public virtual bool ShowMinimalRarityTooltip => false;
    public virtual string BaseId => ItemId;
    public abstract string MainCategory { get; }
    public abstract string SubCatagory { get; }
    public abstract bool IsVisible { get; }
    public abstract int ItemLevel { get; }
    public virtual bool HideLevel => false;
    public abstract string ItemNameLocalized { get; }
    public abstract string LocalizedDescription { get; }
    public virtual string LocalizedShortDescription => ItemNameLocalized;
    public virtual bool IsHaveRune => false;
    public virtual bool IsHavePerks => false;
    public virtual int RuneLevel => 0;

    [Unused]
    public virtual bool IsFull => false;

    [Unused]
    public virtual bool IsNeedShowRuneEmptySlot => false;

    [Unused]
    public virtual bool IsNeedShowEnchantEmptySlot => false;
    public virtual bool IsHaveEnchant => false;
    public virtual string ItemIconSmall => "";
    public virtual bool IsHaveVisualCustomization => false;
    public virtual bool IsLocked => false;

    /// <summary>The energy that the player pays to give a citizen this item instead of the requested one.</summary>
    public virtual int RequestReplaceCost => 0;

    public virtual long RequestCost => GetRequestCost();

    /// <summary>The cost of requesting the item from the clan.</summary>
    public virtual int AidRequestCost => 0;

    /// <summary>Whether the player must confirm before the item is sold or used up.</summary>
    public virtual bool IsConfirmRequired => false;

    /// <summary>False for a possible reward whose count is not certain.</summary>
    [Unused]
    public virtual bool IsMinEqualMax => true;

    [Unused]
    public virtual bool IsShowMinCount => false;

    [Unused]
    public virtual string ItemTypeRecipeIcon => "";
    public virtual long Limit => PlayerLimits.DEFAULT_LIMIT;

    [Unused]
    public virtual List<long> CountWithLimit => [ItemCount, Limit];

    /// <summary>The count to show and to compare with. Includes the player's modifiers, if any are set.</summary>
    public long ItemCount
    {
        get => IsModified ? ModifiedItemCount : BaseItemCount;
        set => BaseItemCount = value;
    }

    /// <summary>The count as text for the corner of a slot. From 100,000 on it is shortened, so that it fits.</summary>
    public virtual string AmountText =>
        ItemCount < 100_000
            ? FormattedTextDataView.GetFormattedDigit(ItemCount)
            : FormattedTextDataView.ConvertToShortDigits(ItemCount);
    public long ModifiedItemCount =>
        (long)Math.Round(_context.Formulas.Modify(_modifierTargetType, _modifierId, BaseItemCount));
    public bool IsModified => !string.IsNullOrEmpty(_modifierId);

    public virtual bool IsCanBeSold => GetCostItem() != null;
    public virtual long CostValue => GetCostItem()?.ItemCount ?? 0;

    [Unused]
    public virtual string CostIcon => GetCostItem()?.ItemIconSmall ?? "";

    [Unused]
    public virtual ShortItemDto CostItemDto => _costDto;
    public ItemBase Self => this;

    /// <summary>How many of these items the player can store. There is no limit for a price or a reward.</summary>
    protected long StorageLimit =>
        IsFakeItem ? PlayerLimits.DEFAULT_LIMIT : _context.Limits.GetResourceLimit(ItemId ?? "");

    public virtual void Update(ShortItemDto dto) { }

    public virtual void Update(ChanceShortItemDto dto) { }

    public void SetCountModifyParameters(ModifierTargetType targetType, string modifierId)
    {
        _modifierTargetType = targetType;
        _modifierId = modifierId;
    }

    [Unused]
    public void SetSellCount(long count) => _sellCount = count;

    public void MakeFake() => IsFakeItem = true;

    /// <summary>Returns the price for which the player can sell the item; null if it cannot be sold.</summary>
    public ItemBase GetCostItem()
    {
        if (_sellCount < 1)
            return null;
        if (_costItem != null)
            return _costItem;
        _costDto = ItemType.COIN.Of(PlayerCurrencies.SOFT, _sellCount);
        _costItem = _context.Factory.GetItem(_costDto, chance: null);
        return _costItem;
    }

    /// <summary>Returns the price that the citizen with the selected request pays for the item.</summary>
    public virtual long GetRequestCost()
    {
        var selectedRequest = _context.Cache?.GetData<ItemRequest>(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME);
        float multiplier = selectedRequest?.CostMultiplier ?? 1;
        return RequestRules.GetOfferedPrice(_context.Formulas, GetIdForPriceMultiplier(), multiplier, CostValue);
    }

    public virtual string GetIdForPriceMultiplier() => ItemId;

    public virtual float GetGearScore()
    {
        var weights = _context.UISettings.GearScoreSettings;
        return weights.LevelMultiplier * ItemLevel
            + weights.RarityMultiplier * (int)ItemRarity
            + weights.RuneMultiplier * RuneLevel;
    }

    public virtual int CompareTo(ItemBase other)
    {
        int order = CompareValues(other);
        return order != 0 ? order : CompareTypes(other);
    }

    /// <summary>Compares two items. Higher types come first, then higher scores.</summary>
    public virtual int CompareValues(ItemBase other)
    {
        if (other == null)
            return 1;
        if (ItemType != other.ItemType)
            return ItemType > other.ItemType ? -1 : 1;

        int order = other.GetGearScore().CompareTo(GetGearScore());
        return order != 0 ? order : string.CompareOrdinal(ItemId, other.ItemId);
    }

    /// <summary>
    /// Compares the types of two items that are otherwise equal. A base class comes before its subclasses.
    /// </summary>
    public int CompareTypes(ItemBase other)
    {
        var own = GetType();
        var others = other.GetType();
        if (own == others)
            return 0;
        if (others.IsSubclassOf(own))
            return -1;
        if (own.IsSubclassOf(others))
            return 1;
        return string.CompareOrdinal(own.FullName, others.FullName);
    }

    public bool EqualsByItemId(ItemBase item) => EqualsByItemId(item.ItemId);

    public bool EqualsByItemId(string id) => ItemId == id;

    public static bool IsBaseItem(ItemType type) => type == ItemType.BASE_ITEM;

    /// <summary>Creates an item for each record. Leaves out records for which the factory returns null.</summary>
    public static List<ItemBase> CreateItems(ItemFactory itemFactory, List<ShortItemDto> records) =>
        [.. (records ?? []).Select(record => itemFactory.GetItem(record, chance: null)).Where(item => item != null)];

    public static List<ItemBase> CreateItems(ItemFactory itemFactory, List<ChanceShortItemDto> records) =>
        [.. (records ?? []).Select(itemFactory.GetItem).Where(item => item != null)];

    /// <summary>
    /// Returns the text of a key. If the key is empty, which happens if a template is missing, returns an empty text.
    /// </summary>
    protected static string GetText(string key) => string.IsNullOrEmpty(key) ? "" : Core.Localization.Text(key);

    protected string GetNameOrId(string key) => ShowIdRatherName ? ItemId : GetText(key);

    protected static void LogError(string message) => VantorLog.LogError(LogCategory.PLAYER_STATE, message);
}
