namespace Korvo.Settings.Content;

using Korvo.Engine;

/// <summary>How recipes look.</summary>
[Unused]
public sealed class RecipesConfig
{
    public List<RecipeConfig> Recipes = [];

    public RecipeConfig GetRecipe(string id) => Recipes.Find(x => x.Id == id);
}

/// <summary>The look of one recipe.</summary>
[Unused]
public sealed class RecipeConfig : ConfigEntry
{
    public string Id;
    public string Name;
    public string Description;
    public ContentReference Icon;
}
