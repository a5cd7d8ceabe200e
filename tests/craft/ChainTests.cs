/*
 * Checks crafts that first make their missing ingredients. A test empties the stock of an
 * ingredient, so that StartCraft chooses a chain, then lets time pass or pays to skip it, and
 * collects. Counts are read on the server before and after, because the server decides what is
 * spent and granted. Some chains stop at an intermediate item, which the player can take or use
 * for the next craft. The tests run in saved games, and each run ends with a check that client and
 * server agree and that no unexpected error was logged.
 */
namespace Korvo.Tests.Craft;

using Korvo.Const;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Crafts that make their own ingredients. The third sword requires the second one, so its chain has a pause.
/// </summary>
public sealed class ChainTests : CraftFixture
{
    const string Second = "wpn_sword_warrior_02";
    const string Third = "wpn_sword_warrior_03";

    [Fact]
    public void Chain_crafting_makes_missing_ingredients_and_returns_leftovers() =>
        Late.Run(() =>
        {
            // Without planks in stock the sword cannot be made directly, so the plan becomes a
            // chain.
            SetMaterial("plank", 0);
            var wood = CountOwned("wood");
            var swords = CountOwned("wpn_sword_warrior_01");
            var plankCrafts = Storage.GetRecipeProgress("make_plank");
            long craftedItems = QueryServer(turn => turn.Account.GetStatistic("crafted"));
            var sword = Storage.GetRecipeData("make_sword_1");
            Assert.Equal(sword.CraftTime, sword.TimeOfWay); // There is no chain for forging.
            sword.ManualCraftCheckboxClick(); // The masters make it instead.
            // Read after the click, because the time includes the planks only when the masters do
            // the work.
            int seconds = sword.TimeOfWay;

            StartCraft("make_sword_1");
            Assert.True(OnlySlot.IsChainCraft);
            // ElapsedSeconds is the time that is left, not the time that has passed. It may be a
            // second short already, as StartCraft steps some frames.
            Assert.InRange(OnlySlot.ElapsedSeconds, seconds - 1, seconds);
            Assert.False(OnlySlot.IsCanBeInterrupted);
            // The raw material for the planks is paid at the start, and for one craft of planks
            // only.
            Assert.Equal(wood - Storage.GetRecipeData("make_plank").PriceItems[0].ItemCount, CountOwned("wood"));

            // A master makes several planks at once, and the sword has used one of them.
            Wait(OnlySlot.ElapsedSeconds);
            CollectCraft();
            long planks = Storage.GetRecipeData("make_plank").MainItemResult.ItemCount;
            Assert.True(planks > 1);
            Assert.Equal(swords + 1, CountOwned("wpn_sword_warrior_01"));
            Assert.Equal(planks - 1, CountOwned("plank"));
            // Progress counts crafts, so several planks add just one. The statistic below counts
            // items: with 4 planks per craft it would rise by 5, including the sword.
            Assert.Equal(plankCrafts + 1, Storage.GetRecipeProgress("make_plank"));
            Assert.Equal(craftedItems + planks + 1, QueryServer(turn => turn.Account.GetStatistic("crafted")));
        });

    [Fact]
    public void Leftovers_of_a_chain_are_kept_if_an_update_removes_its_last_recipe() =>
        Late.Run(() =>
        {
            SetMaterial("plank", 0);
            StartCraft("make_sword_1");
            Wait(OnlySlot.ElapsedSeconds);
            // Gives the running craft a recipe that does not exist, as if an update had removed
            // it. The planks were made by an earlier step of the chain, so they must still be
            // handed out.
            ChangeOnServer(turn => turn.Account.RunningCrafts.Single().Record.CraftId = "make_nothing");
            CollectCraft();
            long planksPerCraft = Storage.GetRecipeData("make_plank").MainItemResult.ItemCount;
            Assert.Equal(planksPerCraft - 1, CountOwned("plank")); // One was for the sword.
        });

    /// <summary>With this random number, 8 per cent, only the mastery of planks doubles the result.</summary>
    [Fact]
    public void Intermediate_products_of_a_chain_can_be_doubled() =>
        Late.Run(() =>
        {
            SetMaterial("plank", 0);
            StartCraft("make_sword_1");
            Wait(OnlySlot.ElapsedSeconds);
            // Replaced only now, because the chance of doubling is drawn when the craft is
            // collected. Until then the fixture lets all chances fail.
            _pair.Server.Game.Random = new FixedRandom(0.08);
            CollectCraft();
            long planksPerCraft = Storage.GetRecipeData("make_plank").MainItemResult.ItemCount;
            // With 4 planks per craft, doubling gives 8, and 7 are left after the sword.
            Assert.Equal(2 * planksPerCraft - 1, CountOwned("plank")); // The sword has used one.
        });

    /// <summary>
    /// Gives the same number for each draw, so the outcome depends only on how high each chance is.
    /// The seed has no influence on NextDouble.
    /// </summary>
    sealed class FixedRandom(double value) : Random(1)
    {
        public override double NextDouble() => value;
    }

    [Theory]
    [InlineData(false, false), InlineData(false, true), InlineData(true, false), InlineData(true, true)]
    public void At_an_intermediate_stop_the_player_can_take_the_item_or_continue(bool isHurried, bool isContinued) =>
        Late.Run(() =>
        {
            int updates = 0;
            _pair.GetService<UIMessenger>().Subscribe(GameEvents.CRAFT_DATA_UPDATED, _ => updates++);
            // The second sword must be missing, or the chain would not have to make it and would
            // have no stop.
            RemoveGear(Second);
            var secondSwords = CountOwned(Second);
            var thirdSwords = CountOwned(Third);
            var steel = CountOwned("steel");
            StartCraft("make_sword_3");

            // Both are refused before the stop.
            var tooEarly = new CraftHelperIntermediateModel { Uid = OnlySlot.CraftUid };
            // The requests go to the server directly, so that its own check is tested and not the
            // client's.
            Assert.All(
                [RemoteEventName.craft_helper_intermediate_collect, RemoteEventName.craft_helper_intermediate_continue],
                name =>
                    Assert.Equal(
                        "error_chain_not_at_stop",
                        Assert.Throws<Refusal>(() => QueryServer(turn => turn.ExecuteRequest(name, tooEarly))).Error
                    )
            );

            var uid = OnlySlot.CraftUid;
            // The price and the gems are read before anything is hurried, since the payment is
            // checked against them.
            var price = OnlySlot.craftItem.SpeedUpCostInRubies.ItemCount;
            var gems = CountOwned("hard");
            if (isHurried)
                Controller.SpeedUpChainCraft(uid, null, false);
            // An hour may be longer than the second sword needs. This does no harm, because the
            // chain waits at its stop and does not begin the last craft by itself.
            Wait(isHurried ? 1 : 3600);
            Assert.True(OnlySlot.IsInterrupted);
            Assert.Equal(Second, OnlySlot.IntermediateItem.BaseId);
            Assert.Equal(gems - (isHurried ? price : 0), CountOwned("hard"));

            // From here on, only updates caused by the player's decision are counted.
            updates = 0;
            if (isContinued)
                Controller.ContinueCraft(uid);
            else
                Controller.TakeIntermediateCraft(uid, ignoreFullInventory: false);
            _pair.Step(5);

            // A chain that was paid for ends at once. Otherwise, the last craft takes its time.
            if (isContinued && !isHurried)
            {
                // Almost the full time of the last craft is left, so the hour before the stop has
                // not been credited to it.
                Assert.InRange(
                    OnlySlot.ElapsedSeconds,
                    OnlySlot.craftItem.CraftTime - 2,
                    OnlySlot.craftItem.CraftTime + 1
                );
                Wait(OnlySlot.ElapsedSeconds + 2);
                // Continuing and reaching the end cause one update together, before the item is
                // collected.
                Assert.Equal(1, updates);
                CollectCraft();
            }

            // The third sword costs four steel. Mastery saves one of them.
            Assert.Empty(Storage.AllActiveCrafts);
            // When the chain continues, the second sword goes into the third one, so its count is
            // unchanged. When the player takes it, the steel for the last craft is not lost.
            Assert.Equal(isContinued ? secondSwords : secondSwords + 1, CountOwned(Second));
            Assert.Equal(isContinued ? thirdSwords + 1 : thirdSwords, CountOwned(Third));
            Assert.Equal(isContinued ? steel - 3 : steel, CountOwned("steel"));
        });

    /// <summary>
    /// The client and the server each calculate the plan from their own data. They must get the same result for gear,
    /// runes, catalysts and spells.
    /// </summary>
    [Fact]
    public void With_full_mastery_every_recipe_can_be_made_from_raw_materials() =>
        Late.Run(
            () =>
            {
                // The player has full mastery and all raw materials, but nothing that can be crafted.
                var recipes = QueryServer(turn => turn.Account.Recipes.ConvertAll(recipe => recipe.TemplateId));
                ChangeOnServer(turn =>
                {
                    recipes.ForEach(recipe => turn.IncreaseCraftCount(recipe, 1000));
                    // FindAll returns a new list, so items can be spent in the loop without
                    // changing the list that is being read.
                    var free = turn.Account.Inventory.FindAll(x => x is { Status: ItemStatus.NORMAL, Locked: false });
                    foreach (var item in free)
                        if (item.Types is ItemType.ITEM or ItemType.RUNE or ItemType.CATALYST)
                            turn.SpendItem(item.Id);
                    // The amounts must last for all recipes, since nothing is refilled in the
                    // loop. "hard" is the currency that pays for the speed-ups.
                    turn.GrantBeyondLimits(
                        "wood ore wool hide herb crystal food hard"
                            .Split(' ')
                            .Select(raw => ItemType.COIN.Of(raw, 100_000))
                    );
                });
                foreach (string material in "plank ingot steel cloth leather".Split(' '))
                    SetMaterial(material, 0);

                // The slowest recipes come first, because their ingredients must not exist yet.
                var slowestFirst = recipes
                    .Select(Storage.GetRecipeData)
                    .OrderByDescending(recipe => recipe.CraftProgressNeed);
                foreach (var recipe in slowestFirst)
                {
                    // The inventory is not emptied between recipes, so only the difference shows
                    // what this craft has made.
                    long countBefore = recipe.InventoryCount;
                    StartCraft(recipe.ItemId);
                    Assert.True(Storage.AllActiveCraftCount == 1, $"{recipe.ItemId} has not started.");
                    if (OnlySlot.IsChainCraft)
                        Controller.SpeedUpChainCraft(
                            OnlySlot.CraftUid,
                            speedUpCallback: null,
                            ignoreFullInventory: true
                        );
                    else
                        Controller.SpeedUpItem(OnlySlot.CraftUid, callback: null, ignoreFullInventory: true);
                    _pair.Step(3);

                    // Some chains have a stop, and some results must be collected.
                    if (Storage.AllActiveCraftCount > 0)
                        Controller.ContinueCraft(OnlySlot.CraftUid);
                    _pair.Step(3);
                    // Whatever is still active after continuing is finished and waits to be
                    // collected. The slot must be free for the next recipe, which expects exactly
                    // one craft.
                    if (Storage.AllActiveCraftCount > 0)
                        CollectCraft(isUnlimited: true);
                    long made = recipe.InventoryCount - countBefore;
                    // Both texts contain the recipe, so that a failure shows which one was wrong.
                    Assert.Equal($"{recipe.MainItemResult.ItemCount} {recipe.ItemId}", $"{made} {recipe.ItemId}");
                }
            },
            config => config.CraftRecipes.ForEach(recipe => recipe.UsageRequirements = [])
        );

    [Theory]
    [InlineData("late", "make_bow_1")] // Without mastery of this recipe.
    [InlineData("middle", "make_sword_1")] // Without super premium.
    public void Chain_crafting_requires_mastery_and_super_premium(string savedGame, string recipe) =>
        new SavedGameRunner(this, savedGame).Run(() =>
        {
            // Must be set before the test ends, because the runner then fails on each logged error
            // except this one, and also if this one is missing.
            ExpectRefusal("error_chain_locked");
            if (savedGame == "middle")
                ChangeOnServer(turn => turn.Account.RecipeUse[recipe] = 1000);
            // Calls the controller directly, as StartCraft would let the client's plan choose
            // between a simple craft and a chain.
            Controller.StartChainCraft(recipe, itemUIDs: [], itemCraftCallback: null);
            // This also steps some frames, which gives the server time to answer the request
            // above.
            ChangeOnServer(turn => turn.Refresh(Remote.RemoteEventName.craft_statistic_list));
            Assert.Empty(Storage.AllActiveCrafts);
        });

    /// <summary>Ingots are made from steel here, and steel from ingots.</summary>
    [Fact]
    public void Circular_recipes_are_reported_and_cost_nothing() =>
        Late.Run(
            () =>
            {
                ExpectRefusal("error_recipe_ring");
                // Both materials must be gone. A single steel in stock would be enough for an
                // ingot and would break the ring.
                SetMaterial("ingot", 0);
                SetMaterial("steel", 0);
                long planks = CountOwned("plank");
                var plan = GetCraftInfo("make_sword_1");
                Assert.True(plan.IsNeedShowRecipeAttention);
                Assert.False(plan.IsNeedStartChainCraft);
                Assert.Equal("ingot", plan.GrindResources[0].ItemId);
                StartCraft("make_sword_1");
                Assert.Equal(0, Storage.AllActiveCraftCount);
                // The sword also needs planks, which are in stock. They stay untouched, because
                // the whole chain is refused before anything is paid.
                Assert.Equal(planks, CountOwned("plank"));
            },
            config =>
                config
                    .CraftRecipes.FindAll(recipe => recipe.TemplateId == "make_ingot")
                    .ForEach(recipe =>
                        recipe.Ingredients = [
                            new()
                            {
                                Type = ItemType.COIN,
                                Id = "steel",
                                Value = 1,
                            },
                        ]
                    )
        );
}
