namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A place of repeated battles has become harder and richer.</summary>
public sealed class GrindProgressUpRewardData(ItemFactory itemFactory) : RewardData(itemFactory)
{
    public sealed class GrindProgressUpFactory : Factory<GrindProgressUpRewardData>;
}
