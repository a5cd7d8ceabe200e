namespace Korvo.LocalServer;

public sealed partial class Account
{
    /// <summary>
    /// Things come and go by <see cref="Payments"/> and <see cref="Grants"/> only; what is here may be changed in
    /// place.
    /// </summary>
    public List<InventoryItemDto> Inventory => Get(start => start.Player.Inventory);
    internal UnseenChest UnseenChest => Get<UnseenChest>();
    public SkinListCallbackModel Skins => Get(start => start.Skins);

    /// <summary>
    /// How many more items and runes the storage takes; what is worn needs no place. Rewards can push it below 0.
    /// </summary>
    public long FreePlaces => Limits.InventorySizeLimit - Inventory.Count(item => item.OccupiesSlot);

    /// <summary>A record of the inventory. One that the player does not have is refused.</summary>
    public InventoryItemDto Item(string uid) =>
        Inventory.Find(item => item.Id == uid) ?? throw new Refusal("error_item_not_found");

    /// <summary>How much of something the player has, worn and locked pieces included.</summary>
    public long Count(string template) => Inventory.Where(item => item.TemplateId == template).Sum(item => item.Count);

    bool IPlayerProgress.Has(string id, long count) => Count(id) >= count || count <= 1 && Knows(id);
}
