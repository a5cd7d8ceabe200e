namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>The result of a craft, shown if it is rarer than the recipe promises.</summary>
public sealed class CraftResultRewardData(ItemFactory itemFactory) : RewardData(itemFactory)
{
    public ItemBase ResultItem => Rewards.FirstOrDefault();

    public sealed class CarftResultFactory : Factory<CraftResultRewardData>;
}
