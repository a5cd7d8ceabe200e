namespace Korvo.Game.Shop.Items;

using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>Something that the shop sells.</summary>
public abstract class BasePurchaseItem() : ShownItem(ItemContext.Empty())
{
    public override ItemType ItemType => ItemType.NONE;
}
