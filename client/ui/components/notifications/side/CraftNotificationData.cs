namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>A craft has produced more items, or a rarer one, than its recipe promises.</summary>
public sealed class CraftNotificationData : BaseSideNotificationData
{
    public CraftNotificationData(
        CraftNotificationType type,
        string text,
        InventoryItemDto record,
        ItemFactory itemFactory
    )
        : base(type, itemFactory)
    {
        Text = text;
        ItemDto = record;
        Item = ItemFactory.GetItem(record);
    }

    [Unused]
    public InventoryItemDto ItemDto { get; }
    public ItemBase Item { get; }

    public sealed class Factory : Factory<CraftNotificationType, string, InventoryItemDto, CraftNotificationData>;
}
