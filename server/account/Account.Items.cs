namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>
    /// All items of the player. Only <see cref="Payments"/> and <see cref="Grants"/> add and remove them, but any code
    /// can change an item.
    /// </summary>
    public List<InventoryItemDto> Inventory => Get(start => start.Player.Inventory);
    internal UnseenChest UnseenChest => Get<UnseenChest>();
    public SkinListCallbackModel Skins => Get(start => start.Skins);

    /// <summary>How many more items and runes fit into the storage. Rewards can make this negative.</summary>
    public long FreeInventorySlots => Limits.InventorySizeLimit - Inventory.Count(item => item.OccupiesSlot);

    /// <summary>How many of an item the player can store; -1 if there is no limit.</summary>
    public int GetResourceLimit(string templateId) => Limits.ResourceLimits.GetValueOrDefault(templateId, -1);

    /// <summary>Whether the player can store at least one of these items. Catalysts must all fit.</summary>
    public bool HasRoomFor(ShortItemDto item) =>
        !InventoryRules.IsFull(
            item.Type,
            count: item.Value,
            owned: CountItems(item.Id),
            limit: GetResourceLimit(item.Id),
            isStorageFull: FreeInventorySlots <= 0
        );

    /// <summary>Gets an item by its uid. Throws a <see cref="Refusal"/> if the player does not have it.</summary>
    public InventoryItemDto GetItem(string uid) =>
        Inventory.Find(item => item.Id == uid) ?? throw new Refusal("error_item_not_found");

    /// <summary>How many of an item the player has, including equipped and locked ones.</summary>
    public long CountItems(string templateId) =>
        Inventory.Where(item => item.TemplateId == templateId).Sum(item => item.Count);

    bool IPlayerProgress.HasItem(string id, long count) => CountItems(id) >= count || count <= 1 && KnowsRecipe(id);
}
