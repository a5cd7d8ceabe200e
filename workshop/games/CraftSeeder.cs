namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

sealed class CraftSeeder : ISeeder
{
    const int MinutesPerMonth = 30 * 24 * 60;

    /// <summary>After <see cref="PlayerSeeder"/>, because new levels unlock recipes.</summary>
    public int Order => 1;

    /// <summary>The next sword that the player crafts unlocks a new recipe.</summary>
    public void SeedMiddleGame(Turn turn)
    {
        turn.IncreaseCraftCount("make_sword_1", 7);
        turn.IncreaseCraftCount("make_ingot", 14);
        StartCraft(turn, "make_sword_1", progress: 0.5f);
    }

    /// <summary>
    /// The swords are mastered, so the player can craft them in a chain. One craft is finished, one is running, and a
    /// chain has paused.
    /// </summary>
    public void SeedLateGame(Turn turn)
    {
        // Each step of a recipe's mastery is another recipe with its own id. These are left out.
        var newRecipes = turn.Config.CraftRecipes.Where(recipe =>
            recipe.RecipeType == RecipeTypes.ItemRecipe && recipe.Id == recipe.TemplateId
        );
        turn.Grant(newRecipes.Select(recipe => ItemType.RECIPE.Of(recipe.Id)));
        turn.Grant(ItemType.SUPER_PREMIUM.Of("super_premium", MinutesPerMonth));
        turn.Account.Limits.CraftSlotLimit = 6;

        foreach (var master in turn.Account.Masters)
            turn.TrainMaster(master.BuildType, experience: 16_000);
        string[] mastered = ["make_plank", "make_ingot", "make_sword_1", "make_sword_2", "make_sword_3"];
        foreach (string recipe in mastered)
            turn.IncreaseCraftCount(recipe, turn.Config.GetMasterySteps(recipe)[^1].UpgradeData.MaxProgress);

        StartCraft(turn, "make_bow_1", progress: 1);
        StartCraft(turn, "make_greatsword_1", progress: 0.1f);
        StartChain(turn, "make_sword_3", missingItem: "wpn_sword_warrior_02");
    }

    static void StartCraft(Turn turn, string recipe, float progress)
    {
        turn.ExecuteRequest(RemoteEventName.craft_start, new CraftRequestDto { CraftId = recipe });
        var craft = turn.Account.RunningCrafts[^1];
        turn.AddProgress(craft, craft.Record.TotalProgressNeed * progress);
    }

    /// <summary>Starts a chain that first makes a missing item, and then pauses.</summary>
    static void StartChain(Turn turn, string recipe, string missingItem)
    {
        // The player owns such items. They are locked while the chain starts, so that it does not use them.
        var ownItems = turn.Account.Inventory.FindAll(item => !item.Locked && item.TemplateId.StartsWith(missingItem));
        ownItems.ForEach(item => item.Locked = true);
        turn.ExecuteRequest(RemoteEventName.craft_helper_start, new CraftHelperStartModel { CraftId = recipe });
        ownItems.ForEach(item => item.Locked = false);

        var chain = turn.Account.RunningCrafts[^1];
        float progressToPause = chain.Record.IntermediateProgressNeed;
        turn.AddProgress(chain, progressToPause);
    }
}
