namespace Korvo.Game.ProfileWindow;

using Korvo.Game.DTO;

/// <summary>The records that were added and removed between two states, by id.</summary>
public sealed class ItemProcessResult(
    Dictionary<string, InventoryItemDto> before,
    Dictionary<string, InventoryItemDto> after
)
{
    public Dictionary<string, InventoryItemDto> AddedItems { get; } =
        after.Where(pair => !before.ContainsKey(pair.Key)).ToDictionary();
    public Dictionary<string, InventoryItemDto> RemovedItems { get; } =
        before.Where(pair => !after.ContainsKey(pair.Key)).ToDictionary();
}
