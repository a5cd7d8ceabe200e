namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>Premium that has become super premium.</summary>
public sealed class PremiumUpgradeRewardData(ItemFactory itemFactory) : PurchaseRewardData(itemFactory)
{
    public sealed class PremiumUpgradeFactory : Factory<PremiumUpgradeRewardData>;
}
