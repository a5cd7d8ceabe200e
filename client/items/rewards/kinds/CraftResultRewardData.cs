namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A craft that has come out rarer than its recipe promised.</summary>
public sealed class CraftResultRewardData(ItemFactory itemFactory) : RewardData(itemFactory)
{
    public ItemBase ResultItem => Rewards.FirstOrDefault();

    public sealed class CarftResultFactory : Factory<CraftResultRewardData>;
}
