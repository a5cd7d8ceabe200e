/*
 * Gives premium purchases their own type for the layout, while PurchaseRewardData supplies icon
 * and frame.
 */
namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A purchase of premium time.</summary>
public sealed class PremiumPurchaseRewardData(ItemFactory itemFactory) : PurchaseRewardData(itemFactory)
{
    public sealed class PremiumPurchaseFactory : Factory<PremiumPurchaseRewardData>;
}
