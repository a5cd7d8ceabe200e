namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Player.Items;

/// <summary>What a purchase has brought.</summary>
public class PurchaseRewardData(ItemFactory itemFactory) : RewardData(itemFactory)
{
    [Unused]
    public string ProductId => RewardContainer.GetProductId();
    public string ShopIcon => RewardContainer.GetMainIcon();

    /// <summary>The frame of the piece that was bought; gold for what has no rarity, and for several things.</summary>
    public string Frame => Rewards is [{ ItemRarity: not Rarity.None and var rarity }] ? $"{rarity}" : "gold";

    [Unused]
    public string MainRewardId => Rewards is [var first, ..] ? first.ItemId : "";

    /// <summary>From what the shop had promised. The list ends with the first boost.</summary>
    [Unused]
    public List<ItemBase> CreateRewards(List<ShortItemDto> records)
    {
        var items = new List<ItemBase>();
        foreach (var record in records ?? [])
        {
            if (_itemFactory.GetItem(record, null) is not { } item)
                continue;
            items.Add(item);
            if (item is BoostBaseItem)
                break;
        }
        return items;
    }

    public sealed class PurchaseFactory : Factory<PurchaseRewardData>;
}
