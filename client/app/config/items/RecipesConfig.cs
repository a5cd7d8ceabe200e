/*
 * Finds a recipe's texts and icon by Id, with a linear search.
 */
namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>The names, descriptions and icons of recipes.</summary>
[Unused]
public sealed class RecipesConfig
{
    public List<RecipeConfig> Recipes = [];

    /// <summary>
    /// Reports an unknown id by returning null, without a separate success flag.
    /// </summary>
    public RecipeConfig GetRecipe(string id) => Recipes.Find(x => x.Id == id);
}

[Unused]
public sealed class RecipeConfig : ConfigEntry
{
    public string Id;
    public string Name;
    public string Description;
    public ContentReference Icon;
}
