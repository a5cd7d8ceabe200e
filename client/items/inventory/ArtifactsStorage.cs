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
/// The player's inventory. Alike pieces are one item, found by the id of their template; locked ones make an item of
/// their own, and a piece with a rune, an enchantment or a changed look stands alone under its own id. It follows the
/// server by whole states and by signed changes.
/// </summary>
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

    /// <summary>The records of which no item could be made. That is logged once, and not tried again.</summary>
    readonly HashSet<string> _unknownRecords = [];
    Dictionary<string, InventoryItemDto> _currentInventory = [];
    Dictionary<string, InventoryItemDto> _currentEquipped = [];

    /// <summary>Raised after each change; true if it was a small one.</summary>
    public event Action<bool> OnDataUpdated;

    /// <summary>
    /// Whether this is the player's own inventory. That of another player leaves no trace in the account or the
    /// statistics.
    /// </summary>
    public bool IsOwn { get; set; } = true;

    /// <summary>What nobody wears, and also the currencies and spells, which belong to their own storages.</summary>
    public OrderedDictionary<string, ItemBase> AllItems { get; } = [];

    /// <summary>What heroes and workers wear, and the skins on any piece, by the ids of the pieces.</summary>
    public OrderedDictionary<string, ItemBase> EquippedItems { get; } = [];

    /// <summary>The places taken: only equipment and runes need one.</summary>
    public long ItemsCount { get; private set; }
    public long[] ItemsCountData => [ItemsCount, playerLimits.InventorySlotsCount];
    public float Fullness => Math.Min((float)ItemsCount / Math.Max(playerLimits.InventorySlotsCount, 1), 1);
    public bool IsInventoryFull => ItemsCount >= playerLimits.InventorySlotsCount;

    /// <summary>Takes what an action has given or cost. Patterns come with the next whole state instead.</summary>
    /// <param name="reward">Records whose counts are signed changes.</param>
    public void IncrementalChangeItem(List<InventoryItemDto> reward)
    {
        foreach (var change in reward)
        {
            if (change.Types != ItemType.SHIELD_PATTERN && IsKept(change.Types))
                Apply(change);
        }
        CompleteUpdate(isIncremental: true);
    }

    public void UpdateCurrencies(List<PlayerCurrency> playerCurrencies)
    {
        foreach (var currency in playerCurrencies)
            AllItems.TryAdd(currency.ItemId, currency);
    }

    public void UpdateSpells(OrderedDictionary<string, SpellItem> allSpells)
    {
        for (int i = AllItems.Count - 1; i >= 0; i--)
            if (AllItems.GetAt(i).Value is SpellItem)
                AllItems.RemoveAt(i);
        foreach (var (id, spell) in allSpells)
            AllItems.TryAdd(id, spell);
    }

    /// <summary>Forgets who wears the pieces: nobody wears what lies in the inventory.</summary>
    public void ClearHeroNames()
    {
        foreach (var item in AllItems.Values)
            (item as ItemArtifact)?.SetHero(null);
    }

    void Apply(InventoryItemDto change)
    {
        if (IsNameless(change))
            return;
        string key = KeyOfChange(change);
        if (change.Count == 0)
            LogError("Can not process incremental change. Because diff count == 0.", change);
        else if (change.Count < 0)
            Spend(key, change);
        else if (!Gain(key, change))
            return;
        if (change.Types == ItemType.SKIN)
            CountSkins(change.TemplateId, change.Count);
    }

    string KeyOfChange(InventoryItemDto change)
    {
        if (change.StandsAlone || AllItems.ContainsKey(change.Id))
            return change.Id;
        if (!change.Types.IsAmount)
            return StackKey(change);
        // There is one amount of a kind, and it changes wherever it lies.
        string locked = change.TemplateId + LOCK_POSTFIX;
        if (AllItems.ContainsKey(locked))
            return locked;
        return AllItems.ContainsKey(change.TemplateId) ? change.TemplateId : StackKey(change);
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
        // The record of an amount outlives what it counts.
        if (!change.Types.IsAmount)
            _currentInventory.Remove(change.Id);
    }

    /// <summary>False for a piece that is there already.</summary>
    bool Gain(string key, InventoryItemDto change)
    {
        var item = AllItems.GetValueOrDefault(key);
        bool isSecondRune = item != null && change.Customization?.Rune != null;
        if (isSecondRune || !change.Types.IsAmount && _currentInventory.ContainsKey(change.Id))
        {
            LogError(
                isSecondRune
                    ? "Error when add new item. Item with runes can not stack"
                    : "Can not add item to inventory",
                change
            );
            return false;
        }
        // An amount goes on counting in its record, while the reward that brought it must stay as it is.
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
                return true;
            item.IsStoredAsUID = key == record.Id && record.StandsAlone;
            AllItems.Add(key, item);
        }
        VantorLog.PrecreatedLogs.SendAddItemLog(record.TemplateId, record.Id);
        return true;
    }

    ItemBaseStackable Create(InventoryItemDto record)
    {
        if (_unknownRecords.Contains(record.Id))
            return null;
        var item = itemfactory.GetItem(record, null, Rarity.None) as ItemBaseStackable;
        if (item is { IsWithoutServerData: false })
            return item;
        if (item != null && record.Count < 1)
            return null;
        _unknownRecords.Add(record.Id);
        LogError("Can not add item to inventory", record);
        return null;
    }

    void CompleteUpdate(bool isIncremental)
    {
        ItemsCount = 0;
        foreach (var record in _currentInventory.Values)
            if (record.Types is ItemType.ITEM or ItemType.RUNE)
                ItemsCount += record.Count;
        _isNeedUpdateCraftSpeedups = true;
        if (OnDataUpdated != null)
            Faults.Raise(OnDataUpdated, isIncremental);
    }

    void CountSkins(string templateId, long change) => _skinsCount[templateId] = GetSkinCount(templateId) + change;

    static bool IsNameless(InventoryItemDto record)
    {
        bool isNameless = string.IsNullOrEmpty(record.Id) || string.IsNullOrEmpty(record.TemplateId);
        if (isNameless)
            LogError("Can not add item to inventory", record);
        return isNameless;
    }

    /// <summary>Money and the tokens of heroes have storages of their own.</summary>
    static bool IsKept(ItemType kind) =>
        kind.IsPiece || kind.IsAmount && kind is not (ItemType.COIN or ItemType.TOKEN_RARITY);

    static string StackKey(InventoryItemDto record) =>
        record.Locked ? record.TemplateId + LOCK_POSTFIX : record.TemplateId;

    static void LogError(string message, InventoryItemDto record) =>
        VantorLog.LogError(LogCategory.PLAYER_STATE, $"{message} {record.TemplateId} id: {record.Id}");
}
