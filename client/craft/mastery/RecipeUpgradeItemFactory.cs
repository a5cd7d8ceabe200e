/*
 * Chooses the RecipeUpgrade subclass by the record's type and leaves construction to that class's
 * own factory, so RecipeUpgradesData can keep all levels in one list.
 */
namespace Korvo.Game.Craft;

using Korvo.Game.DTO;

/// <summary>Creates a mastery level, with the class for its type.</summary>
public sealed class RecipeUpgradeItemFactory(
    SimpleRecipeUpgrade.SimpleRecipeUpgradeFactory simple,
    RarityRecipeUpgrade.RarityRecipeUpgradeFactory rarity,
    UnlockRecipeUpgrade.UnlockRecipeUpgradeFactory unlock
)
{
    /// <summary>
    /// Types without a case here become a SimpleRecipeUpgrade, with no error.
    /// </summary>
    public RecipeUpgrade CreateRecipeUpgrade(RecipeUpgradeDto record) =>
        record.Type switch
        {
            RecipeUpgradeType.NewRecipe => unlock.Create(record),
            RecipeUpgradeType.GuaranteedRarity => rarity.Create(record),
            _ => simple.Create(record),
        };
}
