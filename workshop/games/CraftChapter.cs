/*
 * Adds crafts directly to the account's list instead of sending a request, so Begin itself has to
 * keep progress, start and end time in agreement.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;

sealed class CraftChapter : IChapter
{
    /// <summary>After the player's levels, which bring recipes.</summary>
    public int Order => 1;

    public void Middle(Turn turn) => Begin(turn, "make_sword_1", done: 0.5f);

    public void Late(Turn turn)
    {
        turn.Grant(turn.Config.CraftRecipes.Where(recipe => recipe.Id == recipe.TemplateId).Select(recipe => ItemType.RECIPE.Of(recipe.Id)));
        Begin(turn, "make_greatsword_1", done: 0.1f);
        // With done at 1 no hours are left, so the end time is now.
        Begin(turn, "make_bow_1", done: 1);
    }

    static void Begin(Turn turn, string id, float done)
    {
        var recipe = turn.Config.CraftRecipesMap[id];
        // The remaining work divided by the building's hourly rate: a need of 100, half done, at a
        // rate of 10 leaves 5 hours, which puts the end 18000 seconds from now.
        float hoursLeft = recipe.ProgressNeed * (1 - done) / turn.Account.House(recipe.HouseType).CraftEffective;
        turn.Account.Crafts.Add(new()
        {
            Uid = turn.Account.NewUid(), CraftId = id, HouseType = recipe.HouseType, TotalProgressNeed = recipe.ProgressNeed,
            Progress = recipe.ProgressNeed * done, ProgressTime = turn.UnixNow, VisibleEndTime = turn.UnixNow + (int)(hoursLeft * 3600),
        });
    }
}
