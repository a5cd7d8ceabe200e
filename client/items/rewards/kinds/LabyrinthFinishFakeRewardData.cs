namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>The end of the labyrinth. It gives nothing but the way home.</summary>
public sealed class LabyrinthFinishFakeRewardData(ItemFactory itemFactory) : RewardData(itemFactory)
{
    public sealed class LabyrinthFinishFakeRewardFactory : Factory<LabyrinthFinishFakeRewardData>;
}
