namespace Korvo.Game.DTO;

using Korvo.Game.Controllers;

/// <summary>An item of which the player can own several pieces, each with a record of its own; alike pieces are shown as one.</summary>
public abstract class ItemBaseStackable(Formulas formulas, ItemFactory itemFactory) : ItemBase(formulas, itemFactory)
{
    protected readonly List<InventoryItemDto> _serverData = [];

    public virtual void AddServerData(InventoryItemDto dto) => _serverData.Add(dto);

    public virtual void RemoveServerData(InventoryItemDto dto)
    {
        int place = _serverData.FindIndex(record => record.Id == dto.Id);
        if (place >= 0) _serverData.RemoveAt(place);
    }

    /// <summary>Makes room for the records of a new state.</summary>
    public virtual void ClearServerData() => _serverData.Clear();

    public bool IsWithoutServerData => _serverData.Count == 0;

    public virtual bool IsContainsItem(string uid) => _serverData.Exists(record => record.Id == uid);
    public virtual InventoryItemDto GetFirstItem() => _serverData[0];
    public virtual List<string> GetIdslist(int count) => [.. _serverData.Take(count).Select(record => record.Id)];
    public virtual List<InventoryItemDto> GetLockedItems() => _serverData.FindAll(record => record.Locked);
    public virtual List<InventoryItemDto> GetUnlockedItems() => _serverData.FindAll(record => !record.Locked);
    public virtual bool IsCanStack() => true;
}
