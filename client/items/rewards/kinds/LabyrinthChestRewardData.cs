namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>What lay in a chest of the labyrinth.</summary>
public sealed class LabyrinthChestRewardData(ItemFactory itemFactory) : RewardData(itemFactory)
{
    public sealed class LabyrinthChestFactory : Factory<LabyrinthChestRewardData>;
}
