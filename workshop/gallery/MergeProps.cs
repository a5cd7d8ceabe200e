namespace Korvo.Workshop;

using Korvo.Const;
using Korvo.Game.Craft;

/// <summary>Brings a merge to where a walk wants it.</summary>
public static class MergeProps
{
    extension(Driver game)
    {
        /// <summary>Opens the craft screen at a merge.</summary>
        public Driver SelectMerge(string recipe) =>
            game.Tap("Craft")
                .Tap("Merging")
                .Choose(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME, game.Get<CraftStorage>().GetRecipeData(recipe))
                .Send("RecipeChanged");

        /// <summary>The server's next chances come true or not, as given; after them none does.</summary>
        public Driver Roll(params bool[] luck)
        {
            game.Pair.Server.Game.Random = new LoadedDice(luck);
            return game;
        }
    }
}
