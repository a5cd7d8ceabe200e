namespace Korvo.Game.Craft;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A step from which on the recipe gives a rarer item at the least.</summary>
public sealed class RarityRecipeUpgrade(RecipeUpgradeDto record, ItemFactory itemFactory)
    : RecipeUpgrade(record, itemFactory)
{
    public ItemBase NewItem = itemFactory.GetItem(record.NewItem, null);

    public sealed class RarityRecipeUpgradeFactory : Factory<RecipeUpgradeDto, RarityRecipeUpgrade>;
}
