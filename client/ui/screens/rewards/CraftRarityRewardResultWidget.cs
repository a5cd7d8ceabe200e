namespace Korvo.Game.Rewards;

/// <summary>Shows a craft whose result has a higher rarity than usual.</summary>
public sealed class CraftRarityRewardResultWidget : RisingRewardWidget;
