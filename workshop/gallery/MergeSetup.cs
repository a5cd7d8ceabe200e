namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Game.Craft;

/// <summary>Brings a merge to where a session wants it.</summary>
public static class MergeSetup
{
    extension(Driver game)
    {
        /// <summary>Opens the craft screen at a merge.</summary>
        public Driver SelectMerge(string recipe) =>
            game.Tap("Craft")
                .Tap("Merging")
                .SetCache(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME, game.Get<CraftStorage>().GetRecipeData(recipe))
                .SendMessage("RecipeChanged");

        /// <summary>The server's next chances come true or not, as given; after them none does.</summary>
        public Driver SetChances(params bool[] luck)
        {
            game.Pair.Server.Game.Random = new ScriptedRandom(luck);
            return game;
        }
    }
}
