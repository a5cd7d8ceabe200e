namespace Korvo.Game.Skins;

using Korvo.Game.DTO;

/// <summary>What would be lost for good.</summary>
public sealed class ResettedItemsData(List<ItemBase> items)
{
    public List<ItemBase> ResettedItems { get; } = items;
    public int Count => ResettedItems.Count;
}
