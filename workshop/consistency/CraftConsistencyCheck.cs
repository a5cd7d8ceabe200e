/*
 * Writes running crafts and recipes as lines of text, in the same words for client and server, so
 * that ConsistencyCheck can compare them as sets. The client's lines come from its craft storage,
 * the server's from the account, and both pass through DescribeCraft and DescribeRecipe.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;

/// <summary>
/// Checks that client and server agree on the running crafts and their speed, and the mastery and number of crafts of
/// each recipe.
/// </summary>
sealed class CraftConsistencyCheck : IConsistencyCheck
{
    /// <summary>
    /// Other kinds of recipe are left out here, so the server's visible recipes must correspond to
    /// the item recipes alone.
    /// </summary>
    public IEnumerable<string> DescribeClientState(Player player) =>
        [
            .. player.CraftStorage.AllActiveCrafts.Select(slot => DescribeCraft(slot.craftProgressData, slot.Speed)),
            .. from data in player.CraftStorage.AllCraftData.Values
            from item in data.CraftItems.Values
            where item.RecipeType == RecipeTypes.ItemRecipe
            select DescribeRecipe(item.Uid, item.RecipeUpgradesData.CurrentProgress, item.IsFavourite),
        ];

    /// <summary>
    /// The count and the favourite mark are looked up by template id, but the line names the recipe
    /// by its own id, which must equal the client's Uid.
    /// </summary>
    public IEnumerable<string> DescribeServerState(Account account) =>
        [
            .. account.RunningCrafts.Select(craft => DescribeCraft(craft.Record, craft.Speed)),
            .. account
                .GetVisibleRecipes()
                .Select(x =>
                    DescribeRecipe(
                        x.Id,
                        account.GetCraftCount(x.TemplateId),
                        account.Profile.craftFavorite.Contains(x.TemplateId)
                    )
                ),
        ];

    /// <summary>
    /// The speed is written unrounded, so even a tiny deviation in the client's calculation counts
    /// as a difference.
    /// </summary>
    static string DescribeCraft(CraftDto craft, double speed) =>
        $"the craft {craft.Uid} of {craft.CraftId}, at {craft.Progress} of {craft.IntermediateProgressNeed} since {craft.ProgressTime}, doing {speed} an hour";

    static string DescribeRecipe(string id, int timesMade, bool isFavourite) =>
        $"the {(isFavourite ? "favourite " : "")}recipe {id}, made {timesMade} times";
}
