namespace Korvo.Game.DTO;

/// <summary>An entry of the player's inventory: an item, a currency or anything else that is counted.</summary>
public sealed class InventoryItemDto
{
    public string Id;
    public ItemType Types;
    public ItemType Subtypes;
    public string TemplateId;
    public long Count;
    public ItemStatus Status;

    /// <summary>The player has protected the entry from being sold or used up.</summary>
    public bool Locked;
    public CustomizationData Customization = new();

    public static InventoryItemDto CloneWithoutCustomization(InventoryItemDto otherItem) =>
        new()
        {
            Id = otherItem.Id,
            Types = otherItem.Types,
            Subtypes = otherItem.Subtypes,
            TemplateId = otherItem.TemplateId,
            Count = otherItem.Count,
            Status = otherItem.Status,
            Locked = otherItem.Locked,
        };
}
