namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Game.Craft;

/// <summary>Prepares merges for sessions and decides their results.</summary>
public static class MergeSetup
{
    extension(Driver game)
    {
        /// <summary>Opens the craft screen with this merge selected.</summary>
        public Driver SelectMerge(string recipe) =>
            game.Tap("Craft")
                .Tap("Merging")
                .SetUiCache(
                    UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME,
                    game.GetService<CraftStorage>().GetRecipeData(recipe)
                )
                .SendUiMessage("RecipeChanged");

        /// <summary>Decides whether the server's next random chances succeed. All later ones fail.</summary>
        public Driver SetNextOutcomes(params bool[] outcomes)
        {
            game.Pair.Server.Game.Random = new ScriptedRandom(outcomes);
            return game;
        }
    }
}
