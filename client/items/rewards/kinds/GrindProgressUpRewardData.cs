namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>The next level of an expedition, with harder battles and better rewards.</summary>
public sealed class GrindProgressUpRewardData(ItemFactory itemFactory) : RewardData(itemFactory)
{
    public sealed class GrindProgressUpFactory : Factory<GrindProgressUpRewardData>;
}
