namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>The end of the labyrinth. It has no rewards, only a screen that leads back to the town.</summary>
public sealed class LabyrinthFinishFakeRewardData(ItemFactory itemFactory) : RewardData(itemFactory)
{
    public sealed class LabyrinthFinishFakeRewardFactory : Factory<LabyrinthFinishFakeRewardData>;
}
