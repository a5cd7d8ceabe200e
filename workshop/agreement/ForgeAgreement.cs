/*
 * Compares the offers to make a recipe by hand, each told by recipe and offer id.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>What can be made by hand, and under which offers.</summary>
sealed class ForgeAgreement : IAgreement
{
    /// <summary>
    /// Only recipes whose mini game is available count, whichever group of craft data holds them.
    /// </summary>
    public IEnumerable<string> Known(Player player) =>
        from data in player.CraftStorage.AllCraftData.Values
        from recipe in data.CraftItems.Values
        where recipe.IsMiniGameAvailable
        select Offer(recipe.ItemId, recipe.MiniGame.Uuid);

    /// <summary>
    /// The server works out its offers from the shown recipes: one must be among the forged recipes
    /// and its building must exist. OfferId has to give the same id that the client holds.
    /// </summary>
    public IEnumerable<string> Real(Account account) =>
        account
            .ShownRecipes()
            .Where(recipe =>
                BuiltContent.Game.Rules.ForgedRecipes.Contains(recipe.TemplateId)
                && account.House(recipe.HouseType) != null
            )
            .Select(recipe => Offer(recipe.TemplateId, ForgeRequests.OfferId(account, recipe)));

    static string Offer(string recipe, string id) => $"the offer {id} to make {recipe} by hand";
}
