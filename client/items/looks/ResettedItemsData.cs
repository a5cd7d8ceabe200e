namespace Korvo.Game.Skins;

using Korvo.Game.DTO;

/// <summary>The customizations that would be lost with a change. The player must confirm this.</summary>
public sealed class ResettedItemsData(List<ItemBase> items)
{
    public List<ItemBase> ResettedItems { get; } = items;
    public int Count => ResettedItems.Count;
}
