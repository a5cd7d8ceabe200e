namespace Korvo.Game.Craft;

using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A mastery level that raises the minimum rarity of the recipe's result.</summary>
public sealed class RarityRecipeUpgrade(RecipeUpgradeDto record, ItemFactory itemFactory)
    : RecipeUpgrade(record, itemFactory)
{
    public ItemBase NewItem = itemFactory.GetItem(record.NewItem);

    public sealed class RarityRecipeUpgradeFactory : Factory<RecipeUpgradeDto, RarityRecipeUpgrade>;
}
