namespace Korvo.App;

using Korvo.Game.Craft;

/// <summary>The project's services for the mastery of recipes.</summary>
sealed class MasteryServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(56, c => c.Bind<RecipeUpgradeItemFactory>());

        // The order of these does not matter.
        order.AddLast(c => c.Bind<SimpleRecipeUpgrade.SimpleRecipeUpgradeFactory>());
        order.AddLast(c => c.Bind<RarityRecipeUpgrade.RarityRecipeUpgradeFactory>());
        order.AddLast(c => c.Bind<UnlockRecipeUpgrade.UnlockRecipeUpgradeFactory>());
        order.AddLast(c => c.Bind<RecipeUpgradesData.Factory>());
    }
}
