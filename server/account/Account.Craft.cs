namespace Korvo.LocalServer;

public sealed partial class Account
{
    public List<RunningCraft> RunningCrafts => Get<List<RunningCraft>>();
    public List<CraftOfferDto> CraftOffers => Get<List<CraftOfferDto>>();
    public List<CraftRecipeDto> Recipes => Get(start => start.Player.CraftRecipes);

    /// <summary>How often the player has crafted each recipe, by its template id.</summary>
    public Dictionary<string, int> RecipeUse => Get<Dictionary<string, int>>();

    /// <summary>The running crafts, as records for the client.</summary>
    public IReadOnlyList<CraftDto> Crafts => RunningCrafts.ConvertAll(craft => craft.Record);

    /// <summary>Gets a running craft. Throws a <see cref="Refusal"/> if the player has no such craft.</summary>
    public RunningCraft GetCraft(string uid) =>
        RunningCrafts.Find(craft => craft.Record.Uid == uid) ?? throw new Refusal("error_craft_not_found");

    /// <summary>Whether the player knows a recipe, at any level of mastery.</summary>
    public bool KnowsRecipe(string recipeId) => Recipes.Exists(known => known.TemplateId == recipeId);

    /// <summary>The player's recipes as the current tables define them, each at his level of mastery.</summary>
    public IEnumerable<CraftRecipeDto> GetKnownRecipes() =>
        Recipes.Select(known => Config.CraftRecipesMap.GetValueOrDefault(known.Id)).OfType<CraftRecipeDto>();

    /// <summary>The recipes that the client shows: in the tutorial's last stage, all except those of level 1.</summary>
    public IEnumerable<CraftRecipeDto> GetVisibleRecipes() =>
        GetKnownRecipes().Where(recipe => Info.tutorialStep != TutorialType.Soft || recipe.Level != 1);

    public int GetCraftCount(string recipeId) => RecipeUse.GetValueOrDefault(recipeId);
}
