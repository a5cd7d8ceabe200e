namespace Korvo.LocalServer;

public sealed partial class Account
{
    public List<RunningCraft> RunningCrafts => Get<List<RunningCraft>>();
    public List<CraftOfferDto> CraftOffers => Get<List<CraftOfferDto>>();
    public List<CraftRecipeDto> Recipes => Get(start => start.Player.CraftRecipes);

    /// <summary>How often the player has made each recipe.</summary>
    public Dictionary<string, int> RecipeUse => Get<Dictionary<string, int>>();

    /// <summary>The running crafts as the client is told them.</summary>
    public IReadOnlyList<CraftDto> Crafts => RunningCrafts.ConvertAll(craft => craft.Record);

    /// <summary>A craft that the player does not have, or no longer, is refused.</summary>
    public RunningCraft Craft(string uid) =>
        RunningCrafts.Find(craft => craft.Record.Uid == uid) ?? throw new Refusal("error_craft_not_found");

    /// <summary>Whether the player knows a recipe, at whichever step of its mastery.</summary>
    public bool Knows(string recipe) => Recipes.Exists(known => known.TemplateId == recipe);

    /// <summary>
    /// The player's recipes as the tables have them now, each at the step of mastery that he has reached.
    /// </summary>
    public IEnumerable<CraftRecipeDto> KnownRecipes() =>
        Recipes.Select(known => Config.CraftRecipesMap.GetValueOrDefault(known.Id)).OfType<CraftRecipeDto>();

    /// <summary>
    /// The recipes that the client shows: in the last part of the first hour it leaves the simplest out.
    /// </summary>
    public IEnumerable<CraftRecipeDto> ShownRecipes() =>
        KnownRecipes().Where(recipe => Info.tutorialStep != TutorialType.Soft || recipe.Level != 1);

    public int TimesMade(string recipe) => RecipeUse.GetValueOrDefault(recipe);
}
