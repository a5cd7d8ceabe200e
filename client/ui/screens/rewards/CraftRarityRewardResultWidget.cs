namespace Korvo.Game.Rewards;

/// <summary>Shows a craft that has come out rarer.</summary>
public sealed class CraftRarityRewardResultWidget : RisingRewardWidget;
