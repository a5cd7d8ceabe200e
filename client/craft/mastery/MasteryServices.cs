namespace Korvo.App;

using Korvo.Game.Craft;

/// <summary>The project's services for the mastery of recipes.</summary>
sealed class MasteryServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.AtEnd(c => c.Bind<SimpleRecipeUpgrade.SimpleRecipeUpgradeFactory>());
        order.AtEnd(c => c.Bind<RarityRecipeUpgrade.RarityRecipeUpgradeFactory>());
        order.AtEnd(c => c.Bind<UnlockRecipeUpgrade.UnlockRecipeUpgradeFactory>());
        order.At(56, c => c.Bind<RecipeUpgradeItemFactory>());
        order.AtEnd(c => c.Bind<RecipeUpgradesData.Factory>());
    }
}
