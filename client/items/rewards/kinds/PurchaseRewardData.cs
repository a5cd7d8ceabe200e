namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Items;

/// <summary>The items from a purchase in the shop.</summary>
public class PurchaseRewardData(ItemFactory itemFactory) : RewardData(itemFactory)
{
    [Unused]
    public string ProductId => RewardContainer.GetProductId();
    public string ShopIcon => RewardContainer.GetMainIcon();

    /// <summary>
    /// The frame in the colour of the item's rarity. It is gold for several items, and for an item without a rarity.
    /// </summary>
    public string Frame => Rewards is [{ ItemRarity: not Rarity.None and var rarity }] ? $"{rarity}" : "gold";

    [Unused]
    public string MainRewardId => Rewards is [var first, ..] ? first.ItemId : "";

    /// <summary>
    /// Creates the items to show from the shop's list of contents. The list ends after the first boost, but the player
    /// still gets everything.
    /// </summary>
    [Unused]
    public List<ItemBase> CreateRewards(List<ShortItemDto> records)
    {
        var items = new List<ItemBase>();
        foreach (var record in records ?? [])
        {
            var item = _itemFactory.GetItem(record);
            if (item == null)
                continue;
            items.Add(item);
            if (item is BoostBaseItem)
                break;
        }
        return items;
    }

    public sealed class PurchaseFactory : Factory<PurchaseRewardData>;
}
