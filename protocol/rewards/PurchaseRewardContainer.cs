namespace Korvo.Game.Rewards;

/// <summary>The contents of a purchase, as the player has got them and as they were listed in the shop.</summary>
[Variant(RewardsType.Purchase)]
public class PurchaseRewardContainer(string productId, string shopIcon) : SimpleRewardContainer
{
    public string ProductId = productId;
    public string ShopIcon = shopIcon;
    public List<ShortItemDto> RewardSource;

    public override RewardsType RewardType => RewardsType.Purchase;

    public override string GetProductId() => ProductId;

    public override string GetMainIcon() => ShopIcon;

    public override List<ShortItemDto> GetRewardsFromSource() => RewardSource;
}

[Variant(RewardsType.EventPurchase)]
public sealed class EventPurchaseRewardContainer(string productId, string shopIcon)
    : PurchaseRewardContainer(productId, shopIcon)
{
    public override RewardsType RewardType => RewardsType.EventPurchase;
}

/// <summary>Created only by the client, to show the purchase of premium in its own way.</summary>
[Variant]
public sealed class PremiumPurchaseRewardContainer : PurchaseRewardContainer
{
    public PremiumPurchaseRewardContainer(
        string productId,
        string shopIcon,
        List<ShortItemDto> rewardSource,
        List<InventoryItemDto> rewards
    )
        : base(productId, shopIcon)
    {
        RewardSource = rewardSource;
        Reward = rewards;
    }

    public override RewardsType RewardType => RewardsType.PremiumPurchase;
}

/// <summary>Created only by the client, to show the purchase of an offer in its own way.</summary>
[Variant]
public sealed class OfferPurchaseRewardContainer : PurchaseRewardContainer
{
    public OfferPurchaseRewardContainer(
        string productId,
        string shopIcon,
        List<ShortItemDto> rewardSource,
        List<InventoryItemDto> rewards
    )
        : base(productId, shopIcon)
    {
        RewardSource = rewardSource;
        Reward = rewards;
    }

    public override RewardsType RewardType => RewardsType.OfferPurchase;
}

[Variant(RewardsType.PremiumUpgrade)]
public sealed class PremiumUpgradeRewardContainer(string productId, string shopIcon) : SimpleRewardContainer
{
    public string ProductId = productId;
    public string ShopIcon = shopIcon;
    public List<ShortItemDto> RewardSource;

    public override RewardsType RewardType => RewardsType.PremiumUpgrade;

    public override string GetProductId() => ProductId;

    public override string GetMainIcon() => ShopIcon;

    public override List<ShortItemDto> GetRewardsFromSource() => RewardSource;
}
