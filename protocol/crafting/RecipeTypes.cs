/*
 * Sorts recipes into three numbered kinds, with None as the default.
 */
namespace Korvo.Game.DTO;

public enum RecipeTypes
{
    None = 0,
    ItemRecipe = 1,
    Expedition = 2,
    Merge = 3,
}
