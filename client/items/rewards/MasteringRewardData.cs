namespace Korvo.Game.Rewards;

using Korvo.Game.Craft;

/// <summary>A step of mastery, shown as a reward.</summary>
public sealed class MasteringRewardData
{
    public RecipeUpgrade CurrentRecipeUpgrade;
}
