namespace Korvo.Game.DTO;

/// <summary>An entry in the player's inventory, or a change of one: an item, a currency or another resource.</summary>
public sealed class InventoryItemDto
{
    public string Id;
    public ItemType Types;
    public ItemType Subtypes;
    public string TemplateId;
    public long Count;
    public ItemStatus Status;

    /// <summary>Whether the player has locked the entry, so that it cannot be sold or used up.</summary>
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
