/*
 * Shows crafts, recipes and their use, and teaches recipes. Both a granted recipe and the command
 * end in Teach, which keeps one recipe for each TemplateId.
 */
namespace Korvo.LocalServer;

/// <summary>Recipes, and what is being made.</summary>
static class CraftRequests
{
    [View(RemoteEventName.player_state_craft_slots)]
    static List<CraftDto> Crafts(Turn turn) => turn.Account.Crafts;

    [View(RemoteEventName.craft_recipe_list)]
    static PlayerCraftRecipeViewContainer Recipes(Turn turn) => new() { CraftRecipeIds = [.. turn.Account.Recipes.Select(r => r.Id)] };

    [View(RemoteEventName.craft_statistic_list)]
    static PlayerCraftRecipeStatisticViewContainer RecipeUse(Turn turn) => new() { CraftRecipeStatistic = turn.Account.RecipeUse };

    [View(RemoteEventName.craft_offer_list)]
    static CraftOffersContainer Offers(Turn turn) => new() { CraftOffers = [] };

    [Gives(ItemType.RECIPE)]
    static void Teach(Turn turn, ShortItemDto reward)
    {
        var recipe = turn.Config.CraftRecipesMap.GetValueOrDefault(reward.Id) ?? throw new ArgumentException($"The tables have no recipe {reward.Id}.");
        // Another recipe of the same template is replaced, as is the same one granted again.
        turn.Account.Recipes.RemoveAll(known => known.TemplateId == recipe.TemplateId);
        // A copy, so that changes to the player's recipe leave the shared tables alone.
        turn.Account.Recipes.Add(Json.Copy(recipe));
        turn.Refresh(RemoteEventName.craft_recipe_list);
    }

    /// <summary>
    /// Grants only recipes whose Id equals their TemplateId, since others of that template would
    /// replace them in Teach.
    /// </summary>
    [Command("addtotalrecipes")]
    static void TeachAll(Turn turn, string[] words) =>
        turn.Grant(turn.Config.CraftRecipes.Where(recipe => recipe.Id == recipe.TemplateId).Select(recipe => ItemType.RECIPE.Of(recipe.Id)));
}
