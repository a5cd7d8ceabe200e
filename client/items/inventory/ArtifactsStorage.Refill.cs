namespace Korvo.Game.ProfileWindow;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;
using Korvo.Protocol;

// Applies a complete new state of the inventory. Views hold items, and find them again by their first record. Because
// of this, the existing items are updated instead of replaced, and their records stay in the same order if possible.
public sealed partial class ArtifactsStorage
{
    bool _isNeedLogChanges;

    /// <summary>Updates all items from the complete list of the player's records.</summary>
    public void UpdateInventory(List<InventoryItemDto> inventory, List<PlayerUnitDto> deck)
    {
        var formerFree = _currentInventory;
        var formerEquipped = _currentEquipped;
        _currentInventory = new(inventory.Count);
        _currentEquipped = new(formerEquipped.Count);
        foreach (var record in inventory)
        {
            var records = GetRecordsFor(record);
            if (records != null && CheckIds(record))
                records[record.Id] = record;
        }

        _skinsCount.Clear();
        foreach (var record in _currentInventory.Values)
            if (record.Types == ItemType.SKIN)
                CountSkins(record.TemplateId, 1);

        LogNewLocks(formerFree, _currentInventory);
        LogNewLocks(formerEquipped, _currentEquipped);
        // The removal of a record is only logged if there was an item for it.
        RemoveUnknownRecords(formerFree, _currentInventory);
        RemoveUnknownRecords(formerEquipped, _currentEquipped);
        UpdateItems(AllItems, GroupIntoStacks(AllItems, _currentInventory));
        UpdateItems(EquippedItems, GroupIntoStacks(EquippedItems, _currentEquipped));

        var usedSkins = GetAllSkins();
        foreach (var item in AllItems.Values.Concat(EquippedItems.Values))
            (item as ItemArtifact)?.UpdateCustomizationData(usedSkins);

        if (_isNeedLogChanges && IsOwn)
            LogInventoryChanges(new(formerFree, _currentInventory), new(formerEquipped, _currentEquipped), deck);
        _isNeedLogChanges = true; // The first state is not a change.
        FinishUpdate(isIncremental: false);
    }

    /// <summary>
    /// Returns the dictionary for a record. Returns null for removed pieces, and for types that have their own storage,
    /// such as money and chests.
    /// </summary>
    Dictionary<string, InventoryItemDto> GetRecordsFor(InventoryItemDto record) =>
        (record.Types, record.Status) switch
        {
            (ItemType.ITEM or ItemType.SKIN, ItemStatus.NORMAL) => _currentInventory,
            (ItemType.ITEM or ItemType.SKIN, ItemStatus.EQUIPPED) => _currentEquipped,
            (ItemType.ITEM or ItemType.SKIN, _) => null,
            _ => IsStoredHere(record.Types) ? _currentInventory : null,
        };

    static void LogNewLocks(Dictionary<string, InventoryItemDto> former, Dictionary<string, InventoryItemDto> current)
    {
        foreach (var (uid, record) in current)
            if (record.Locked && former.GetValueOrDefault(uid) is { Locked: false })
                EngineConsole.Write("Change status to locked " + uid);
    }

    /// <summary>
    /// Forgets the removed records for which no item could be created. Also deletes them from the former state.
    /// Otherwise, their removal would be logged, although they were never logged as added.
    /// </summary>
    void RemoveUnknownRecords(
        Dictionary<string, InventoryItemDto> former,
        Dictionary<string, InventoryItemDto> current
    ) =>
        _unknownRecords.RemoveWhere(uid =>
        {
            if (current.ContainsKey(uid) || !former.Remove(uid, out var gone))
                return false;
            VantorLog.LogError(
                LogCategory.PLAYER_STATE,
                $"Can not remove item from inventory {GetStackKey(gone)} id: {uid}"
            );
            return true;
        });

    /// <summary>
    /// Groups the records into stacks by their keys. In each stack, the old records come first, then records from other
    /// stacks, then new ones.
    /// </summary>
    OrderedDictionary<string, RecordStack> GroupIntoStacks(
        OrderedDictionary<string, ItemBase> items,
        Dictionary<string, InventoryItemDto> records
    )
    {
        var stacks = new OrderedDictionary<string, RecordStack>(items.Count);
        var unplaced = new Dictionary<string, InventoryItemDto>(records);
        var moving = new List<(InventoryItemDto Record, ItemBaseStackable From)>();
        foreach (var (key, item) in items)
        {
            if (item is not ItemBaseStackable holder)
                continue;
            foreach (var held in holder.Records)
            {
                if (!unplaced.Remove(held.Id, out var record))
                    continue;
                if (record.TemplateId != held.TemplateId)
                    moving.Add((record, From: null)); // The old item cannot represent another template.
                else if (GetKey(record, holder) == key)
                    AddToStack(key, record, holder);
                else
                    moving.Add((record, holder));
            }
        }

        foreach (var (record, holder) in moving)
            AddToStack(GetKey(record, holder), record, holder);
        foreach (var record in unplaced.Values)
            AddToStack(GetKey(record, holder: null), record, holder: null);
        return stacks;

        // A piece that is stored under its own id keeps this key as long as it is locked.
        string GetKey(InventoryItemDto record, ItemBase holder) =>
            items == EquippedItems
            || record.IsCustomized
            || record.Locked && holder is ItemArtifact { IsStoredAsUID: true }
                ? record.Id
                : GetStackKey(record);

        void AddToStack(string key, InventoryItemDto record, ItemBaseStackable holder)
        {
            if (stacks.TryGetValue(key, out var stack))
                stack.Records.Add(record);
            else
                stacks.Add(key, new([record], holder));
        }
    }

    /// <summary>
    /// Updates the items from the stacks. An item keeps its key if its records still have this key. Otherwise, the item
    /// moves to the new key of its records, unless another item is there.
    /// </summary>
    void UpdateItems(OrderedDictionary<string, ItemBase> items, OrderedDictionary<string, RecordStack> stacks)
    {
        var before = items.ToArray();
        var displaced = new HashSet<ItemBase>();
        items.Clear();
        foreach (var (key, item) in before)
            if (item is ItemBaseStackable && stacks.GetValueOrDefault(key).Holder != item)
                displaced.Add(item);
            else
                items.Add(key, item);

        foreach (var (key, (records, holder)) in stacks)
        {
            // An item can move only once. If its records now have several keys, the others get new items.
            bool isInPlace = holder != null && items.ContainsKey(key);
            bool isMoved = holder != null && !isInPlace && displaced.Remove(holder);
            bool isKept = isInPlace || isMoved;
            if (isKept)
                holder.SetServerData(records);

            var item = isKept ? holder : Create(records);
            if (item == null)
                continue;
            item.IsStoredAsUID = key == records[0].Id && (items == AllItems || records[0].IsCustomized);
            items.TryAdd(key, item);
        }
    }

    ItemBaseStackable Create(List<InventoryItemDto> stack)
    {
        foreach (var record in stack)
        {
            var item = Create(record);
            if (item == null)
                continue;

            if (stack.Count > 1)
                item.SetServerData(stack);
            return item;
        }
        return null;
    }

    void LogInventoryChanges(ItemProcessResult free, ItemProcessResult equipped, List<PlayerUnitDto> deck)
    {
        var logs = VantorLog.PrecreatedLogs;
        foreach (var (uid, record) in free.AddedItems)
        {
            if (equipped.RemovedItems.ContainsKey(uid))
                logs.SendItemStatusChangedLog(record.TemplateId, uid, isEquipped: false);
            else if (!_unknownRecords.Contains(uid))
                logs.SendAddItemLog(record.TemplateId, uid);
        }

        foreach (var (uid, record) in free.RemovedItems)
        {
            if (!equipped.AddedItems.ContainsKey(uid))
            {
                logs.SendRemoveItemLog(record.TemplateId, uid);
                continue;
            }

            logs.SendItemStatusChangedLog(record.TemplateId, uid, isEquipped: true);
            if (EquippedItems.GetValueOrDefault(uid) is not ItemArtifact item)
                continue;
            string hero = deck?.Find(unit => unit.EquippedArtifacts?.Contains(uid) == true)?.TemplateId;
            logs.HeroEquip(
                GetFirstNonEmpty(hero, "unknown"),
                item.SlotLocale,
                $"{item.ItemRarity}",
                record.TemplateId,
                GetFirstNonEmpty(item.RuneId, "none"),
                GetFirstNonEmpty(item.EnchantId, "none")
            );
        }

        static string GetFirstNonEmpty(string text, string otherwise) => string.IsNullOrEmpty(text) ? otherwise : text;
    }

    /// <param name="Holder">
    /// The item that contained the first of the records before the update; null if there was none.
    /// </param>
    readonly record struct RecordStack(List<InventoryItemDto> Records, ItemBaseStackable Holder);
}
