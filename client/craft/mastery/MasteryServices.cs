namespace Korvo.App;

using Korvo.Game.Craft;

/// <summary>The project's services for the mastery of recipes.</summary>
sealed class MasteryServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.AddLast(c => c.Bind<SimpleRecipeUpgrade.SimpleRecipeUpgradeFactory>());
        order.AddLast(c => c.Bind<RarityRecipeUpgrade.RarityRecipeUpgradeFactory>());
        order.AddLast(c => c.Bind<UnlockRecipeUpgrade.UnlockRecipeUpgradeFactory>());
        order.Add(56, c => c.Bind<RecipeUpgradeItemFactory>());
        order.AddLast(c => c.Bind<RecipeUpgradesData.Factory>());
    }
}
