namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>An upgrade from premium to super premium.</summary>
public sealed class PremiumUpgradeRewardData(ItemFactory itemFactory) : PurchaseRewardData(itemFactory)
{
    public sealed class PremiumUpgradeFactory : Factory<PremiumUpgradeRewardData>;
}
