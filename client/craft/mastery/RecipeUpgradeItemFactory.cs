namespace Korvo.Game.Craft;

using Korvo.Game.DTO;

/// <summary>Makes a step of mastery of the kind that its record asks for.</summary>
public sealed class RecipeUpgradeItemFactory(
    SimpleRecipeUpgrade.SimpleRecipeUpgradeFactory simple,
    RarityRecipeUpgrade.RarityRecipeUpgradeFactory rarity,
    UnlockRecipeUpgrade.UnlockRecipeUpgradeFactory unlock
)
{
    public RecipeUpgrade CreateRecipeUpgrade(RecipeUpgradeDto record) =>
        record.Type switch
        {
            RecipeUpgradeType.NewRecipe => unlock.Create(record),
            RecipeUpgradeType.GuaranteedRarity => rarity.Create(record),
            _ => simple.Create(record),
        };
}
