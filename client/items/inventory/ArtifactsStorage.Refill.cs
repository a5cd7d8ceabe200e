namespace Korvo.Game.ProfileWindow;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Logging;

// A whole state decides alone which record lies under which key. The items stay the same objects as far as that allows, because views hold them.
public sealed partial class ArtifactsStorage
{
    bool _isNeedLogChanges;

    /// <summary>Brings the items into line with the whole list of what the player owns.</summary>
    public void UpdateInventory(List<InventoryItemDto> inventory, List<PlayerUnitDto> deck)
    {
        var (formerFree, formerEquipped) = (_currentInventory, _currentEquipped);
        (_currentInventory, _currentEquipped) = (new(inventory.Count), new(formerEquipped.Count));
        foreach (var record in inventory)
            if (PlaceOf(record) is { } place && !IsNameless(record)) place[record.Id] = record;

        _skinsCount.Clear();
        foreach (var record in _currentInventory.Values)
        {
            if (record.Types == ItemType.SKIN) CountSkins(record.TemplateId, 1);
            if (record.Locked && formerFree.GetValueOrDefault(record.Id) is { Locked: false }) EngineConsole.Write("Change status to locked " + record.Id);
        }

        var stacks = Stack(_currentInventory, record => IsUnique(record) ? record.Id : StackKey(record));
        SetApartLonePatterns(stacks, formerFree);
        Fill(AllItems, stacks);
        Fill(EquippedItems, Stack(_currentEquipped, record => record.Id));
        _unknownRecords.RemoveWhere(uid => !_currentInventory.ContainsKey(uid) && !_currentEquipped.ContainsKey(uid));

        var usedSkins = GetAllSkins();
        foreach (var item in AllItems.Values.Concat(EquippedItems.Values)) (item as ItemArtifact)?.UpdateCustomizationData(usedSkins);

        if (_isNeedLogChanges && IsOwn) LogInventoryChanges(new(formerFree, _currentInventory), new(formerEquipped, _currentEquipped), deck);
        _isNeedLogChanges = true;
        CompleteUpdate(isIncremental: false);
    }

    /// <summary>Null for what the inventory does not keep, such as money and chests, and for what is gone.</summary>
    Dictionary<string, InventoryItemDto> PlaceOf(InventoryItemDto record) => (record.Types, record.Status) switch
    {
        (ItemType.ITEM or ItemType.SKIN, ItemStatus.NORMAL) => _currentInventory,
        (ItemType.ITEM or ItemType.SKIN, ItemStatus.EQUIPPED) => _currentEquipped,
        (ItemType.RUNE or ItemType.CATALYST or ItemType.ENCHANT_ITEM or ItemType.SHIELD_PATTERN, _) => _currentInventory,
        _ => IsAmount(record) ? _currentInventory : null,
    };

    static OrderedDictionary<string, List<InventoryItemDto>> Stack(Dictionary<string, InventoryItemDto> records, Func<InventoryItemDto, string> keyOf)
    {
        var stacks = new OrderedDictionary<string, List<InventoryItemDto>>(records.Count);
        foreach (var record in records.Values)
        {
            string key = keyOf(record);
            if (stacks.TryGetValue(key, out var stack)) stack.Add(record);
            else stacks.Add(key, [record]);
        }
        return stacks;
    }

    /// <summary>A painted shield shares the stack of its kind, but once it lies there alone it is kept under its own id.</summary>
    static void SetApartLonePatterns(OrderedDictionary<string, List<InventoryItemDto>> stacks, Dictionary<string, InventoryItemDto> former)
    {
        for (int i = 0; i < stacks.Count; i++)
            if (stacks.GetAt(i).Value is [{ Types: ItemType.ITEM, Customization.PatternId.Length: > 0 } shield] stack
                && former.ContainsKey(shield.Id) && !stacks.ContainsKey(shield.Id))
                stacks.SetAt(i, shield.Id, stack);
    }

    /// <summary>Hands each stack to the item under its key. An item whose key is no longer used moves along with its first record.</summary>
    void Fill(OrderedDictionary<string, ItemBase> items, OrderedDictionary<string, List<InventoryItemDto>> stacks)
    {
        var before = items.ToArray();
        var displaced = new Dictionary<string, ItemBaseStackable>();
        items.Clear();
        foreach (var (key, item) in before)
            if (item is ItemBaseStackable stackable && !stacks.ContainsKey(key)) displaced[item.Uid ?? ""] = stackable;
            else items.Add(key, item);

        foreach (var (key, stack) in stacks)
        {
            var item = items.GetValueOrDefault(key) as ItemBaseStackable ?? Moved(stack);
            if (item != null) item.SetServerData(stack);
            else if ((item = Create(stack)) == null) continue;
            item.IsStoredAsUID = key == stack[0].Id && (items == AllItems || IsUnique(stack[0]));
            items.TryAdd(key, item);
        }

        ItemBaseStackable Moved(List<InventoryItemDto> stack)
        {
            foreach (var record in stack)
                if (displaced.Remove(record.Id, out var item) && item.ItemId == record.TemplateId) return item;
            return null;
        }
    }

    ItemBaseStackable Create(List<InventoryItemDto> stack)
    {
        foreach (var record in stack)
            if (Create(record) is { } item)
            {
                if (stack.Count > 1) item.SetServerData(stack);
                return item;
            }
        return null;
    }

    void LogInventoryChanges(ItemProcessResult free, ItemProcessResult equipped, List<PlayerUnitDto> deck)
    {
        var logs = VantorLog.PrecreatedLogs;
        foreach (var (uid, record) in free.AddedItems)
            if (equipped.RemovedItems.ContainsKey(uid)) logs.SendItemStatusChangedLog(record.TemplateId, uid, false);
            else if (!_unknownRecords.Contains(uid)) logs.SendAddItemLog(record.TemplateId, uid);

        foreach (var (uid, record) in free.RemovedItems)
        {
            if (!equipped.AddedItems.ContainsKey(uid))
            {
                logs.SendRemoveItemLog(record.TemplateId, uid);
                continue;
            }
            logs.SendItemStatusChangedLog(record.TemplateId, uid, true);
            if (EquippedItems.GetValueOrDefault(uid) is not ItemArtifact item) continue;
            string hero = deck?.Find(unit => unit.EquippedArtifacts?.Contains(uid) == true)?.TemplateId;
            logs.HeroEquip(Or(hero, "unknown"), item.SlotLocale, $"{item.ItemRarity}", record.TemplateId, Or(item.RuneId, "none"), Or(item.EnchantId, "none"));
        }

        static string Or(string text, string otherwise) => string.IsNullOrEmpty(text) ? otherwise : text;
    }
}
