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
/// Base class of everything that the player can own, win, pay or see: gear, currencies, spells, chests and more.
/// <see cref="ItemFactory"/> creates items from the server's records. Better items come first in a sorted list.
/// </summary>
/// <remarks>
/// <para>
/// An item is either something that the player owns, or it only represents a price, a reward or an ingredient. Both
/// have the same classes.
/// </para>
/// <para>
/// Three ids: <see cref="Uid"/> is the id of one owned piece, and <see cref="ItemId"/> that of its template. Each rarity
/// has its own template, but all share the <see cref="BaseId"/>. "Base item" means a piece of any rarity.
/// </para>
/// <para>
/// To show or compare a count, use <see cref="ItemCount"/>. For the highest count that the player can store, use
/// <see cref="Limit"/>.
/// </para>
/// </remarks>
public abstract class ItemBase(ItemContext context) : IComparable<ItemBase>
{
    /// <summary>If true, ids are shown instead of names. For developers. Static, so that a restart keeps it.</summary>
    public static bool ShowIdRatherName;

    /// <summary>Whether the inventory stores the item under its own id instead of its template's id.</summary>
    public bool IsStoredAsUID;

    protected readonly ItemContext _context = context;

    /// <summary>The number of coins for which the player can sell the item; 0 if it cannot be sold.</summary>
    protected long _sellCount;

    ItemBase _costItem;
    ShortItemDto _costDto;
    string _modifierId;
    ModifierTargetType _modifierTargetType;

    public abstract ItemType ItemType { get; }
    public ItemBase Self => this;

    // ---- ids ----

    /// <summary>
    /// The id of this piece. No two pieces that the player owns have the same id. Mostly empty for prices and rewards.
    /// </summary>
    public abstract string Uid { get; }

    /// <summary>The id of the template.</summary>
    [IsKey]
    public abstract string ItemId { get; }

    /// <summary>The id that the templates of all rarities share. Other types return the template's id.</summary>
    public virtual string BaseId => ItemId;

    /// <summary>Whether the type has a template for each rarity, so that <see cref="BaseId"/> differs.</summary>
    public virtual bool IsSupportBaseId => false;

    public bool EqualsByItemId(ItemBase item) => EqualsByItemId(item.ItemId);

    public bool EqualsByItemId(string id) => ItemId == id;

    public static bool IsBaseItem(ItemType type) => type == ItemType.BASE_ITEM;

    // ---- counts and limits ----

    /// <summary>The count to show and to compare with. Includes the player's modifiers, if any are set.</summary>
    /// <remarks>An assignment sets <see cref="BaseItemCount"/>, to which the modifiers are then applied.</remarks>
    public long ItemCount
    {
        get => IsModified ? ModifiedItemCount : BaseItemCount;
        set => BaseItemCount = value;
    }

    /// <summary>The count before the player's modifiers are applied.</summary>
    /// <remarks>
    /// Assignments have no effect on types whose count cannot be set, such as gear, runes and recipes.
    /// </remarks>
    public abstract long BaseItemCount { get; set; }
    public long ModifiedItemCount =>
        (long)Math.Round(_context.Formulas.Modify(_modifierTargetType, _modifierId, BaseItemCount));
    public bool IsModified => !string.IsNullOrEmpty(_modifierId);

    /// <summary>The count as text for the corner of a slot. From 100,000 on it is shortened, so that it fits.</summary>
    public virtual string AmountText =>
        ItemCount < 100_000
            ? FormattedTextDataView.GetFormattedDigit(ItemCount)
            : FormattedTextDataView.ConvertToShortDigits(ItemCount);

    /// <summary>How many of these items the player can store; -1 if there is no limit.</summary>
    public virtual long Limit => PlayerLimits.DEFAULT_LIMIT;

    [Unused]
    public virtual List<long> CountWithLimit => [ItemCount, Limit];

    [Unused]
    public virtual bool IsFull => false;

    /// <summary>False for a possible reward whose count is not certain.</summary>
    public virtual bool IsMinEqualMax => true;

    public virtual bool IsShowMinCount => false;

    /// <summary>
    /// True for what the shop sells: the player does not own it yet, so it has no storage limit. Other prices and rewards
    /// are not marked.
    /// </summary>
    public bool IsFakeItem { get; set; }

    /// <summary>The <see cref="Limit"/> of types whose storage is limited.</summary>
    protected long StorageLimit =>
        IsFakeItem ? PlayerLimits.DEFAULT_LIMIT : _context.Limits.GetResourceLimit(ItemId ?? "");

    public void MakeFake() => IsFakeItem = true;

    public void SetCountModifyParameters(ModifierTargetType targetType, string modifierId)
    {
        _modifierTargetType = targetType;
        _modifierId = modifierId;
    }

    public virtual void Update(ShortItemDto dto) { }

    /// <summary>Updates the chance and the counts of a possible reward. Other items ignore it.</summary>
    public virtual void Update(ChanceShortItemDto dto) { }

    // ---- what is shown ----

    public abstract string ItemNameLocalized { get; }
    public abstract string LocalizedDescription { get; }
    public virtual string LocalizedShortDescription => ItemNameLocalized;
    public abstract string ItemIcon { get; }
    public virtual string ItemIconSmall => "";

    [Unused]
    public virtual string ItemTypeRecipeIcon => "";
    public abstract string MainCategory { get; }
    public abstract string SubCatagory { get; }
    public abstract bool IsVisible { get; }
    public abstract Rarity ItemRarity { get; }
    public abstract int ItemLevel { get; }
    public virtual bool HideLevel => false;

    /// <summary>Whether this represents a required piece of gear for which any rarity is allowed.</summary>
    public virtual bool ShowAnyRarityTooltip => false;

    /// <summary>Whether this represents a required piece of gear for which a minimum rarity is set.</summary>
    public virtual bool ShowMinimalRarityTooltip => false;

    // ---- what a piece carries ----

    public virtual bool IsHaveRune => false;
    public virtual int RuneLevel => 0;
    public virtual bool IsHavePerks => false;
    public virtual bool IsHaveEnchant => false;
    public virtual bool IsHaveVisualCustomization => false;
    public virtual bool IsLocked => false;

    [Unused]
    public virtual bool IsNeedShowRuneEmptySlot => false;

    [Unused]
    public virtual bool IsNeedShowEnchantEmptySlot => false;

    // ---- prices ----

    public virtual bool IsCanBeSold => GetCostItem() != null;

    /// <summary>The number of coins for which the player can sell the item; 0 if it cannot be sold.</summary>
    public virtual long CostValue => GetCostItem()?.ItemCount ?? 0;

    [Unused]
    public virtual string CostIcon => GetCostItem()?.ItemIconSmall ?? "";

    [Unused]
    public virtual ShortItemDto CostItemDto => _costDto;

    /// <summary>Whether the player must confirm before the item is sold or used up.</summary>
    public virtual bool IsConfirmRequired => false;

    public virtual long RequestCost => GetRequestCost();

    /// <summary>The energy that the player pays to give a citizen this item instead of the requested one.</summary>
    public virtual int RequestReplaceCost => 0;

    /// <summary>The cost of requesting the item from the clan.</summary>
    public virtual int AidRequestCost => 0;

    [Unused]
    public void SetSellCount(long count) => _sellCount = count;

    /// <summary>Returns the price for which the player can sell the item; null if it cannot be sold.</summary>
    public ItemBase GetCostItem()
    {
        if (_sellCount < 1)
            return null;
        if (_costItem != null)
            return _costItem;
        _costDto = ItemType.COIN.Of(PlayerCurrencies.SOFT, _sellCount);
        _costItem = _context.Factory.GetItem(_costDto);
        return _costItem;
    }

    /// <summary>
    /// Returns the price that the citizen with the selected request pays for the item. Each request has its own
    /// multiplier.
    /// </summary>
    public virtual long GetRequestCost()
    {
        var selectedRequest = _context.Cache?.GetData<ItemRequest>(UIConst.SELECTED_ITEM_REQUEST_CACHE_NAME);
        float multiplier = selectedRequest?.CostMultiplier ?? 1;
        return RequestRules.GetOfferedPrice(_context.Formulas, GetIdForPriceMultiplier(), multiplier, CostValue);
    }

    public virtual string GetIdForPriceMultiplier() => ItemId;

    // ---- order ----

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
    /// Compares the types of two items that are otherwise equal. A base class comes before its subclasses, so a certain
    /// reward comes before a possible one.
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

    // ---- tools ----

    /// <summary>Creates an item for each record. Leaves out records for which the factory returns null.</summary>
    public static List<ItemBase> CreateItems(ItemFactory itemFactory, List<ShortItemDto> records) =>
        [.. (records ?? []).Select(record => itemFactory.GetItem(record)).Where(item => item != null)];

    public static List<ItemBase> CreateItems(ItemFactory itemFactory, List<ChanceShortItemDto> records) =>
        [.. (records ?? []).Select(itemFactory.GetItem).Where(item => item != null)];

    /// <summary>
    /// Returns the text of a key. If the key is empty, which happens if a template is missing, returns an empty text.
    /// </summary>
    protected static string GetText(string key) => string.IsNullOrEmpty(key) ? "" : Core.Localization.Text(key);

    protected string GetNameOrId(string key) => ShowIdRatherName ? ItemId : GetText(key);

    protected static void LogError(string message) => VantorLog.LogError(LogCategory.PLAYER_STATE, message);
}
