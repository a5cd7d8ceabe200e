namespace Korvo.Game.Skins;

using Korvo.Game.DTO;

/// <summary>The dyes and patterns that would be lost.</summary>
public sealed class ResettedItemsData
{
    public List<ItemBase> ResettedItems { get; } = [];
    public int Count => ResettedItems.Count;
}
