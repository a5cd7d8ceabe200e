namespace Korvo.Remote;

/// <summary>The reply to starting a craft: the craft, and the changes of the inventory.</summary>
public sealed class CraftStartResultModel : RemoteModel
{
    public CraftDto StartCraft;
    public List<InventoryItemDto> SpentItems;
    public List<InventoryItemDto> AddedItems;
}

/// <summary>The reply to starting a chain of crafts.</summary>
public sealed class CraftHelperStartCallbackModel : RemoteModel
{
    public CraftDto StartCraft;
    public List<InventoryItemDto> SpentItems;
    public List<InventoryItemDto> AddedItems;
}
