namespace Korvo.Game.ProfileWindow;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;

/// <summary>
/// The player's inventory. Alike pieces are one item, found by the id of their template; locked ones make an item of their own, and a
/// piece with a rune, an enchantment or a changed look stands alone under its own id. Items stay the same objects from state to state.
/// </summary>
public sealed class ArtifactsStorage(ItemFactory itemfactory, PlayerLimits playerLimits)
{
    const string LOCK_POSTFIX = "_locked";

    readonly HashSet<string> _usedKeys = [];
    // The records of the present and of the previous state, by their ids.
    Dictionary<string, InventoryItemDto> _currentInventory = [], _previousInventory = [], _currentEquipped = [], _previousEquipped = [];
    bool _isNeedLogChanges;

    /// <summary>Raised after each change; true if it was a small one.</summary>
    public event Action<bool> OnDataUpdated;

    /// <summary>What nobody wears, and also the currencies and spells, which belong to their own storages.</summary>
    public OrderedDictionary<string, ItemBase> AllItems { get; } = [];
    /// <summary>What heroes and workers wear, by the ids of the pieces.</summary>
    public OrderedDictionary<string, ItemBase> EquippedItems { get; } = [];

    /// <summary>The places taken: only equipment and runes need one.</summary>
    public long ItemsCount { get; private set; }
    public long[] ItemsCountData => [ItemsCount, playerLimits.InventorySlotsCount];
    public bool IsInventoryFull => ItemsCount >= playerLimits.InventorySlotsCount;

    /// <summary>Brings the items into line with the whole list of what the player owns.</summary>
    public void UpdateInventory(List<InventoryItemDto> inventory, List<PlayerUnitDto> deck)
    {
        (_currentInventory, _previousInventory) = (_previousInventory, _currentInventory);
        (_currentEquipped, _previousEquipped) = (_previousEquipped, _currentEquipped);
        _currentInventory.Clear();
        _currentEquipped.Clear();
        ItemsCount = 0;
        foreach (var record in inventory)
        {
            if (PlaceOf(record) is not { } place) continue;
            if (string.IsNullOrEmpty(record.Id))
            {
                LogError($"Can not add item to inventory {record.TemplateId} id: {record.Id}");
                continue;
            }
            place[record.Id] = record;
        }
        foreach (var record in _currentInventory.Values)
            if (record.Types is ItemType.ITEM or ItemType.RUNE) ItemsCount += record.Count;

        Fill(AllItems, _currentInventory, _previousInventory, FreeKey);
        Fill(EquippedItems, _currentEquipped, _previousEquipped, record => record.Id);
        var usedSkins = EquippedItems.Values.OfType<ItemSkin>().ToList();
        foreach (var item in AllItems.Values.Concat(EquippedItems.Values)) (item as ItemArtifact)?.UpdateCustomizationData(usedSkins);

        if (_isNeedLogChanges) LogInventoryChanges();
        _isNeedLogChanges = true;
        if (OnDataUpdated != null) Faults.Raise(OnDataUpdated, false);
    }

    public void UpdateCurrencies(List<PlayerCurrency> playerCurrencies)
    {
        foreach (var currency in playerCurrencies) AllItems.TryAdd(currency.ItemId, currency);
    }

    public void UpdateSpells(OrderedDictionary<string, SpellItem> allSpells)
    {
        for (int i = AllItems.Count - 1; i >= 0; i--)
            if (AllItems.GetAt(i).Value is SpellItem) AllItems.RemoveAt(i);
        foreach (var (id, spell) in allSpells) AllItems.TryAdd(id, spell);
    }

    public ItemSkin GetSkinItemByTemplate(string itemTempateId) => AllItems.GetValueOrDefault(itemTempateId) as ItemSkin;

    /// <summary>The pieces of this look that nobody wears and that the player has not locked.</summary>
    public List<ItemArtifact> GetArtifactsWithVisualId(string targetVisualId) =>
        [.. AllItems.Values.OfType<ItemArtifact>().Where(item => !item.IsLocked && item.GetVisualId() == targetVisualId)];

    /// <summary>Nobody wears what lies in the inventory.</summary>
    public void ClearHeroNames()
    {
        foreach (var item in AllItems.Values) (item as ItemArtifact)?.SetHero(null);
    }

    /// <summary>Sorts the items into the tabs of the inventory. There are no tabs yet.</summary>
    public void RecalculateInventoryCategories() { }

    /// <summary>Null for what the inventory does not keep, such as money, and for what is gone.</summary>
    Dictionary<string, InventoryItemDto> PlaceOf(InventoryItemDto record) => (record.Types, record.Status) switch
    {
        (ItemType.ITEM or ItemType.SKIN, ItemStatus.NORMAL) => _currentInventory,
        (ItemType.ITEM or ItemType.SKIN, ItemStatus.EQUIPPED) => _currentEquipped,
        (ItemType.RUNE or ItemType.CATALYST or ItemType.DYE or ItemType.CRAFT_BOOSTER
            or ItemType.ENCHANT_ITEM or ItemType.TIME_SCROLL or ItemType.SHIELD_PATTERN, _) => _currentInventory,
        _ => null,
    };

    static string FreeKey(InventoryItemDto record) => IsUnique(record) ? record.Id : record.Locked ? record.TemplateId + LOCK_POSTFIX : record.TemplateId;

    static bool IsUnique(InventoryItemDto record) =>
        record.Customization is { } custom &&
        (custom.Rune != null || custom.Enchantment != null || custom.Skins is { Count: > 0 }
            || custom.Dyes is { Count: > 0 } || !string.IsNullOrEmpty(custom.TransmogTemplate));

    /// <summary>Hands all records to the items under their keys. An item whose key nobody uses any more moves along with its record.</summary>
    void Fill(
        OrderedDictionary<string, ItemBase> items, Dictionary<string, InventoryItemDto> records, Dictionary<string, InventoryItemDto> formerRecords,
        Func<InventoryItemDto, string> key)
    {
        _usedKeys.Clear();
        foreach (var record in records.Values) _usedKeys.Add(key(record));
        foreach (var item in items.Values) (item as ItemBaseStackable)?.ClearServerData();

        foreach (var record in records.Values)
        {
            string place = key(record);
            if (items.TryGetValue(place, out var item))
            {
                (item as ItemBaseStackable)?.AddServerData(record);
                continue;
            }
            string formerPlace = formerRecords.TryGetValue(record.Id, out var former) ? key(former) : null;
            if (formerPlace == place) continue; // No item could be made of it then, which has been logged.
            if (formerPlace != null && !_usedKeys.Contains(formerPlace) && items.Remove(formerPlace, out item))
                (item as ItemBaseStackable)?.AddServerData(record);
            else item = itemfactory.GetItem(record, null, Rarity.None);
            if (item == null) continue;
            item.IsStoredAsUID = place == record.Id;
            items.Add(place, item);
        }

        for (int i = items.Count - 1; i >= 0; i--)
            if (items.GetAt(i).Value is ItemBaseStackable { IsWithoutServerData: true }) items.RemoveAt(i);
    }

    void LogInventoryChanges()
    {
        foreach (var (id, record) in _currentInventory)
            if (_previousInventory.ContainsKey(id)) continue;
            else if (_previousEquipped.ContainsKey(id)) VantorLog.PrecreatedLogs.SendItemStatusChangedLog(record.TemplateId, id, false);
            else VantorLog.PrecreatedLogs.SendAddItemLog(record.TemplateId, id);
        foreach (var (id, record) in _previousInventory)
            if (_currentInventory.ContainsKey(id)) continue;
            else if (_currentEquipped.ContainsKey(id)) VantorLog.PrecreatedLogs.SendItemStatusChangedLog(record.TemplateId, id, true);
            else VantorLog.PrecreatedLogs.SendRemoveItemLog(record.TemplateId, id);
    }

    static void LogError(string message) => VantorLog.LogError(LogCategory.PLAYER_STATE, message);
}
