namespace Korvo.Game.ProfileWindow;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Settings.Content;

/// <summary>
/// The player's inventory. Identical pieces are one item, with the id of their template as the key. Locked pieces are a
/// separate item. A piece with a rune, an enchantment or a changed appearance has its own id as the key.
/// </summary>
/// <remarks>
/// The server sends complete states, and changes between them. This part applies the changes, the part "Refill" the
/// complete states. The other parts find items, and contain the tabs and the selected slot.
/// </remarks>
public sealed partial class ArtifactsStorage(
    ItemFactory itemfactory,
    CategoryFactory categoryFactory,
    PlayerLimits playerLimits,
    SpecialReactiveProperty<ClientConfigs> clientConfigs,
    RequirementsController requirementsController,
    AccountInfoStorage accountInfoStorage
)
{
    const string LOCK_POSTFIX = "_locked";

    readonly Dictionary<string, long> _skinsCount = [];

    /// <summary>
    /// The ids of records for which no item could be created. They are stored so that the error is logged once, and no
    /// further attempt is made.
    /// </summary>
    readonly HashSet<string> _unknownRecords = [];

    /// <summary>
    /// The records of all pieces that no unit is wearing, by id. A record with a count can be older than that of its
    /// item, so only the item has the current count.
    /// </summary>
    Dictionary<string, InventoryItemDto> _currentInventory = [];
    Dictionary<string, InventoryItemDto> _currentEquipped = [];

    /// <summary>Raised after each update. The argument is false for a complete state, and true for changes.</summary>
    public event Action<bool> OnDataUpdated;

    /// <summary>
    /// Whether this is the player's own inventory. If it belongs to another player, no changes are logged, and nothing is
    /// stored in the account.
    /// </summary>
    public bool IsOwn { get; set; } = true;

    /// <summary>
    /// All items that no unit is wearing. Also contains the currencies and spells, which have their own storages.
    /// </summary>
    public OrderedDictionary<string, ItemBase> AllItems { get; } = [];

    /// <summary>The pieces that heroes and workers wear, and all applied skins, by their own ids.</summary>
    public OrderedDictionary<string, ItemBase> EquippedItems { get; } = [];

    /// <summary>The number of occupied inventory slots. Only gear and runes need one.</summary>
    public long ItemsCount { get; private set; }
    public long[] ItemsCountData => [ItemsCount, playerLimits.InventorySlotsCount];
    public float Fullness => Math.Min((float)ItemsCount / Math.Max(playerLimits.InventorySlotsCount, 1), 1);
    public bool IsInventoryFull => ItemsCount >= playerLimits.InventorySlotsCount;

    /// <summary>
    /// Applies the changes from an action. Ignores patterns, because the next complete state contains them.
    /// </summary>
    /// <param name="reward">The changes of the counts. They are negative for removed items.</param>
    public void IncrementalChangeItem(List<InventoryItemDto> reward)
    {
        foreach (var change in reward)
        {
            if (change.Types != ItemType.SHIELD_PATTERN && IsStoredHere(change.Types))
                ApplyChange(change);
        }
        FinishUpdate(isIncremental: true);
    }

    /// <summary>Adds new currencies. None is ever removed.</summary>
    public void UpdateCurrencies(List<PlayerCurrency> playerCurrencies)
    {
        foreach (var currency in playerCurrencies)
            AllItems.TryAdd(currency.ItemId, currency);
    }

    /// <summary>Puts the spells behind all other items, in their own order.</summary>
    public void UpdateSpells(OrderedDictionary<string, SpellItem> allSpells)
    {
        for (int i = AllItems.Count - 1; i >= 0; i--)
            if (AllItems.GetAt(i).Value is SpellItem)
                AllItems.RemoveAt(i);
        foreach (var (id, spell) in allSpells)
            AllItems.TryAdd(id, spell);
    }

    /// <summary>Removes the heroes from all items of the inventory, because no hero wears these items.</summary>
    public void ClearHeroNames()
    {
        foreach (var item in AllItems.Values)
            (item as ItemArtifact)?.SetHero(null);
    }

    void ApplyChange(InventoryItemDto change)
    {
        if (!CheckIds(change))
            return;

        if (change.Count == 0)
        {
            LogError("Can not process incremental change. Because diff count == 0.", change);
            return;
        }

        string key = GetKey(change);
        if (change.Count < 0)
            Spend(key, change);
        else if (!Gain(key, change))
            return;

        // Also counts a spent skin that the inventory does not contain. The next complete state corrects the number.
        if (change.Types == ItemType.SKIN)
            CountSkins(change.TemplateId, change.Count);
    }

    string GetKey(InventoryItemDto change)
    {
        if (change.IsCustomized || AllItems.ContainsKey(change.Id))
            return change.Id;
        if (!change.Types.IsAmount)
            return GetStackKey(change);
        // Items that are counted in a single record have one key, which is different if the item is locked.
        string locked = change.TemplateId + LOCK_POSTFIX;
        if (AllItems.ContainsKey(locked))
            return locked;
        return AllItems.ContainsKey(change.TemplateId) ? change.TemplateId : GetStackKey(change);
    }

    void Spend(string key, InventoryItemDto change)
    {
        if (!AllItems.TryGetValue(key, out var item))
        {
            LogError("Can not process incremental change. Item not exist in inventory and diff is negative.", change);
            return;
        }

        (item as ItemBaseStackable)?.RemoveServerData(change);
        if (item is not ItemBaseStackable { ItemCount: > 0 })
            AllItems.Remove(key);
        // The server also keeps a record that contains the count, even if the count is 0.
        if (!change.Types.IsAmount)
            _currentInventory.Remove(change.Id);
    }

    /// <summary>Adds an item. Returns false if the inventory already contains this piece.</summary>
    bool Gain(string key, InventoryItemDto change)
    {
        var item = AllItems.GetValueOrDefault(key);
        if (item != null && change.Customization?.Rune != null)
        {
            LogError("Error when add new item. Item with runes can not stack", change);
            return false;
        }
        if (!change.Types.IsAmount && _currentInventory.ContainsKey(change.Id))
        {
            LogError("Can not add item to inventory", change);
            return false;
        }

        // Copies the record, because later changes are added to its count. The count of the reward must not change.
        var record = change.Types.IsAmount ? InventoryItemDto.CloneWithoutCustomization(change) : change;
        _currentInventory.TryAdd(record.Id, record);
        if (item != null)
        {
            (item as ItemBaseStackable)?.AddServerData(record);
        }
        else
        {
            item = Create(record);
            if (item == null)
                return true; // The player owns the item all the same, and it needs a slot on the server, too.
            item.IsStoredAsUID = key == record.Id && record.IsCustomized;
            AllItems.Add(key, item);
        }
        VantorLog.PrecreatedLogs.SendAddItemLog(record.TemplateId, record.Id);
        return true;
    }

    ItemBaseStackable Create(InventoryItemDto record)
    {
        if (_unknownRecords.Contains(record.Id))
            return null;
        var item = itemfactory.GetItem(record) as ItemBaseStackable;
        bool isUsable = item is { IsWithoutServerData: false };
        if (isUsable)
            return item;

        // A record with the count 0 is not an error. It just needs no item.
        bool isEmpty = item != null && record.Count < 1;
        if (isEmpty)
            return null;

        _unknownRecords.Add(record.Id);
        LogError("Can not add item to inventory", record);
        return null;
    }

    void FinishUpdate(bool isIncremental)
    {
        ItemsCount = 0;
        foreach (var record in _currentInventory.Values)
            if (record.Types is ItemType.ITEM or ItemType.RUNE)
                ItemsCount += record.Count;
        _isNeedUpdateCraftSpeedups = true;
        Faults.InvokeHandlers(OnDataUpdated, isIncremental);
    }

    void CountSkins(string templateId, long change) => _skinsCount[templateId] = GetSkinCount(templateId) + change;

    /// <summary>Returns false and logs an error if the record has no id or no template.</summary>
    static bool CheckIds(InventoryItemDto record)
    {
        bool hasIds = !string.IsNullOrEmpty(record.Id) && !string.IsNullOrEmpty(record.TemplateId);
        if (!hasIds)
            LogError("Can not add item to inventory", record);
        return hasIds;
    }

    /// <summary>
    /// Whether this storage contains items of this type. Money and hero tokens have their own storages.
    /// </summary>
    static bool IsStoredHere(ItemType kind) =>
        kind.IsPiece || kind.IsAmount && kind is not (ItemType.COIN or ItemType.TOKEN_RARITY);

    static string GetStackKey(InventoryItemDto record) =>
        record.Locked ? record.TemplateId + LOCK_POSTFIX : record.TemplateId;

    static void LogError(string message, InventoryItemDto record) =>
        VantorLog.LogError(LogCategory.PLAYER_STATE, $"{message} {record.TemplateId} id: {record.Id}");
}
