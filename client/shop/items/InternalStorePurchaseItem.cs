namespace Korvo.Game.Shop.Items;

using Korvo.Game.DTO;

/// <summary>Something that the shop sells for the game's own currencies.</summary>
public class InternalStorePurchaseItem(InGameStore entry, ItemFactory itemFactory) : BasePurchaseItem
{
    public override string ItemId => entry.StoreKey;
    public override string ItemIcon => entry.Icon;
    public List<ItemBase> Price { get; } = CreateItems(itemFactory, entry.Price);
    public ItemBase FirstPrice => Price.FirstOrDefault();
}
