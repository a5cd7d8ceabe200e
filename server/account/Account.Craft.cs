namespace Korvo.LocalServer;

public sealed partial class Account
{
    public List<CraftDto> Crafts => Get(start => start.Player.CraftList);
    public List<CraftRecipeDto> Recipes => Get(start => start.Player.CraftRecipes);

    /// <summary>How often the player has made each recipe.</summary>
    public Dictionary<string, int> RecipeUse => Get<Dictionary<string, int>>();

    /// <summary>A recipe, at whichever step of its mastery.</summary>
    public bool Knows(string recipe) => Recipes.Exists(known => known.TemplateId == recipe);

    public int TimesMade(string recipe) => RecipeUse.GetValueOrDefault(recipe);
}
