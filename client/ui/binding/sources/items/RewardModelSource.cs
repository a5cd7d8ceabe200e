namespace Korvo.UI;

using Korvo.Game.Rewards;

/// <summary>The data root "RewardModel": the rewards that the player has won and is now shown.</summary>
public sealed class RewardModelSource(RewardModel rewardModel) : DataSource<RewardModel>(rewardModel);
