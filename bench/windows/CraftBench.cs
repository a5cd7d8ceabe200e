/*
 * Runs the game on a server whose content is padded with copied recipes, and measures the craft
 * screen and the town's idle allocations. Open times a window and then calls MeasureIdle while
 * that window is still shown. Afterwards the town is measured twice, without crafts and with all
 * slots running, so that the difference shows what running crafts cost. AddRecipeCopies has to run
 * before the server is created, since the server takes the finished content.
 */
namespace Korvo.Bench;

using Korvo.Const;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Measures the craft screen with 1,000 recipes, and the memory that the town allocates with ten running crafts.
/// </summary>
static class CraftBench
{
    /// <summary>
    /// The total of copied and original item recipes, not the number of copies.
    /// </summary>
    const int RecipeCount = 1000;
    const int SlotCount = 10;
    /// <summary>
    /// Used twice in MeasureIdle: as many frames pass unmeasured first, so that the end of an
    /// opening does not count.
    /// </summary>
    const int Frames = 300;

    public static void Run()
    {
        using var server = new InProcessServer(content: BuiltContent.CreateVariant(AddRecipeCopies));
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(server, isDrawn: true));
        var game = DrawnGame.Start(pair);
        Console.WriteLine(
            $"  {pair.GetService<CraftStorage>().SelectedCraftData.GroupedItems.Count} recipes are listed"
        );

        Open("craft screen", "show_craft_screen");
        // The same message is measured again with the forge in the cache, so the cache entry has
        // to be added between the two calls.
        var forge = pair.GetService<CraftStorage>().GetCraftBuildingData(pair.GetService<PlayerHouses>().Forge.Type);
        pair.GetService<CacheDataController>().AddCacheData(UIConst.CRAFT_SELECTED_BUILDING_CACHE_NAME, forge);
        Open("forge recipes", "show_craft_screen");
        Open("recipe card", "ShowCraftItemPopupNode");

        // Empties the slots for the comparison without crafts, and raises the limit so that the
        // ten crafts started later have room.
        game.RunTurn(turn =>
        {
            turn.Account.RunningCrafts.Clear();
            turn.Account.Limits.CraftSlotLimit = SlotCount;
            turn.Refresh(RemoteEventName.player);
        });
        Console.WriteLine($"  the town without crafts: {MeasureIdle()}");
        game.RunTurn(turn =>
        {
            for (int i = 0; i < SlotCount; i++)
                turn.ExecuteRequest(RemoteEventName.craft_start, new CraftRequestDto { CraftId = "make_greatsword_1" });
            turn.Refresh(RemoteEventName.player);
        });
        // Prints the count that the client holds, so a craft that did not start shows up here.
        Console.WriteLine(
            $"  with {pair.GetService<CraftStorage>().AllActiveCraftCount} running slots: {MeasureIdle()}"
        );

        void Open(string name, string message)
        {
            foreach (string time in new[] { "first", "again", "again" })
            {
                FrameTimes frames = null;
                game.RunWithDrawing(() =>
                {
                    pair.Step(30);
                    frames = FrameTimes.Measure(pair, 60, DrawnGame.PrepareMessage(game, message));
                });
                Console.WriteLine($"  {name, -18} {time} {frames.MaxSummary}; {MeasureIdle()}");
                game.ReturnToTown();
            }
        }

        // Counts the current thread's allocations, frame by frame. Work on other threads is not
        // included.
        string MeasureIdle()
        {
            pair.Step(Frames);
            long[] bytes = new long[Frames];
            for (int i = 0; i < Frames; i++)
            {
                long before = GC.GetAllocatedBytesForCurrentThread();
                pair.Step();
                bytes[i] = GC.GetAllocatedBytesForCurrentThread() - before;
            }
            // ClientServerPair itself allocates the same few bytes in every frame, so they are subtracted.
            long least = bytes.Min();
            // If 298 frames allocate 40 bytes and two allocate 100, the minimum is 40, and this
            // reports 2 of 300 frames and 12120 - 12000 = 120 bytes more.
            return $"in {(Frames * ClientServerPair.FrameTime).TotalSeconds:0} s, {bytes.Count(b => b > least)} of {Frames} frames allocate more than the minimum of {least} bytes, "
                + $"{bytes.Sum() - least * Frames} bytes more in total";
        }
    }

    static void AddRecipeCopies(DynamicConfig config)
    {
        // FindAll returns a separate list, so the copies added below do not become originals. At
        // least one recipe has to match, or the remainder below divides by zero.
        var originals = config.CraftRecipes.FindAll(recipe =>
            recipe.RecipeType == RecipeTypes.ItemRecipe && recipe.Id == recipe.TemplateId
        );
        // With 300 originals, i runs from 300 to 999 and makes 700 copies, the first one from
        // originals[0]. With 1,000 or more, none is made.
        for (int i = originals.Count; i < RecipeCount; i++)
        {
            // Writing and reading JSON gives a deep copy, so changing its result leaves the
            // original recipe as it was.
            var copy = Json.Read<CraftRecipeDto>(Json.Write(originals[i % originals.Count]));
            copy.Id = $"copy_{i}";
            copy.TemplateId = $"copy_{i}";
            copy.UsageRequirements = [];
            if (copy.Result[0].Type != ItemType.ITEM)
                copy.Result[0].Value += i; // The game would log two recipes with the same result.
            config.CraftRecipes.Add(copy);
        }
    }
}
