namespace Korvo.Game.DTO;

using System.Runtime.InteropServices;
using Korvo.Game.Player;
using Korvo.Protocol;

/// <summary>
/// A stack of identical items. Most types have one record for each piece; boosters, scrolls and dyes have a single
/// record that contains the count.
/// </summary>
public abstract class ItemBaseStackable(ItemContext context) : ItemBase(context)
{
    protected readonly List<InventoryItemDto> _serverData = [];

    /// <remarks>An assignment has no effect, because the count is the number of records.</remarks>
    public override long BaseItemCount
    {
        get => _serverData.Count;
        set { }
    }
    public override bool IsLocked => First?.Locked ?? false;
    public bool IsWithoutServerData => _serverData.Count == 0;

    internal ReadOnlySpan<InventoryItemDto> Records => CollectionsMarshal.AsSpan(_serverData);

    /// <summary>The first record of the stack; null if it has no records.</summary>
    protected InventoryItemDto First => _serverData.Count > 0 ? _serverData[0] : null;

    /// <summary>
    /// Adds a record. Types with a single record add the new count to it instead. The new count can be negative.
    /// </summary>
    public virtual void AddServerData(InventoryItemDto dto)
    {
        if (ItemType.IsAmount && First is { } amount)
            amount.Count += dto.Count;
        else
            _serverData.Add(dto);
    }

    /// <summary>
    /// Removes a record. Types with a single record add the count to it instead, which must be negative.
    /// </summary>
    public virtual void RemoveServerData(InventoryItemDto dto)
    {
        if (ItemType.IsAmount)
        {
            AddServerData(dto);
            return;
        }
        int place = _serverData.FindIndex(record => record.Id == dto.Id);
        if (place >= 0)
            _serverData.RemoveAt(place);
    }

    /// <summary>Replaces all records by those of a new state of the inventory.</summary>
    public virtual void SetServerData(List<InventoryItemDto> records)
    {
        _serverData.Clear();
        foreach (var record in records)
            AddRecord(record);
    }

    public bool HasRecord(string uid) => _serverData.Exists(record => record.Id == uid);

    public virtual bool IsContainsItem(string uid) => HasRecord(uid);

    public virtual InventoryItemDto GetFirstItem() => _serverData[0];

    public virtual List<string> GetIdslist(int count) => [.. _serverData.Take(count).Select(record => record.Id)];

    [Unused]
    public virtual List<InventoryItemDto> GetLockedItems() => _serverData.FindAll(record => record.Locked);

    [Unused]
    public virtual List<InventoryItemDto> GetUnlockedItems() => _serverData.FindAll(record => !record.Locked);

    [Unused]
    public virtual bool IsCanStack() => true;

    /// <summary>
    /// Adds a record. For runes, enchantments and catalysts, the number of records is the number of pieces. A record
    /// that represents several pieces is therefore added several times.
    /// </summary>
    protected void AddRecord(InventoryItemDto record)
    {
        bool isCountedInRecords = ItemType is ItemType.RUNE or ItemType.ENCHANT_ITEM or ItemType.CATALYST;
        if (!isCountedInRecords)
        {
            AddServerData(record);
            return;
        }

        for (long i = 0; i < record.Count; i++)
            _serverData.Add(record);
    }
}
