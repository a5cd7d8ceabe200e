namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>
/// Checks that client and server agree on the recipes that can be forged by hand, and the ids of these offers.
/// </summary>
sealed class ForgeConsistencyCheck : IConsistencyCheck
{
    public IEnumerable<string> DescribeClientState(Player player) =>
        from data in player.CraftStorage.AllCraftData.Values
        from recipe in data.CraftItems.Values
        where recipe.IsMiniGameAvailable
        select DescribeOffer(recipe.ItemId, recipe.MiniGame.Uuid);

    public IEnumerable<string> DescribeServerState(Account account) =>
        account
            .GetVisibleRecipes()
            .Where(recipe =>
                BuiltContent.Game.Tables.ForgedRecipes.Contains(recipe.TemplateId)
                && account.FindHouse(recipe.HouseType) != null
            )
            .Select(recipe => DescribeOffer(recipe.TemplateId, ForgeRequests.GetOfferId(account, recipe)));

    static string DescribeOffer(string recipe, string id) => $"the offer {id} to make {recipe} by hand";
}
