namespace Korvo.Game.Rewards;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>The content of a chest in the labyrinth.</summary>
public sealed class LabyrinthChestRewardData(ItemFactory itemFactory) : RewardData(itemFactory)
{
    public sealed class LabyrinthChestFactory : Factory<LabyrinthChestRewardData>;
}
