namespace Korvo.UI;

using Korvo.Game.Rewards;

/// <summary>"RewardModel": what the player has won.</summary>
public sealed class RewardModelSource(RewardModel rewardModel) : DataSource<RewardModel>(rewardModel);
