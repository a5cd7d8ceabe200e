namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A special offer that was bought.</summary>
public sealed class OfferPurchaseRewardData(ItemFactory itemFactory) : PurchaseRewardData(itemFactory)
{
    public sealed class OfferPurchaseFactory : Factory<OfferPurchaseRewardData>;
}
