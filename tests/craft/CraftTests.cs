/*
 * Drives crafts through the client's controller and checks the result in the client's storage, the
 * server's inventory, the log and the shown texts. A test passes its body to a saved game (New,
 * Middle or Late), some with a second callback that changes the game's tables. Controller calls
 * return before the server's reply is there, so the tests step or wait on _pair before they read
 * the outcome. Amounts are compared with a count taken earlier in the same test, because the saved
 * games already contain items. Expected errors are named with ExpectRefusal, and random results
 * are set with SetNextOutcomes before the collection that draws them.
 */
namespace Korvo.Tests.Craft;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;
using Korvo.Game.ProfileWindow;
using Korvo.Game.Rewards;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.Settings;
using Korvo.Tests.Logging;
using Korvo.UI;

/// <summary>Single crafts, from the client's controller to the server and back.</summary>
public sealed class CraftTests : CraftFixture
{
    /// <summary>
    /// The id without its rarity. Inventory items carry a suffix, as in
    /// "wpn_sword_warrior_01_common", so tests append one where the rarity matters and count with
    /// the bare id where it does not.
    /// </summary>
    const string Sword = "wpn_sword_warrior_01";
    const string BetterSword = "wpn_sword_warrior_02";
    /// <summary>
    /// Must match the recipes "make_sword_1" and "make_mace_1" in the game's tables, or the ingot
    /// counts below no longer add up.
    /// </summary>
    const int IngotsForSword = 2;
    const int IngotsForMace = 3;

    /// <summary>The work that the scroll "haste_1" adds to each hour. It lasts half an hour.</summary>
    const int SpeedOfScroll = 300;

    /// <summary>What it costs to collect an item for which the storage has no room, in gems.</summary>
    const long PriceWithoutRoom = 5;

    /// <summary>What it costs to speed up a craft, in gems for each hour that is left.</summary>
    const long GemsPerHour = 20;

    /// <summary>
    /// Follows one craft from payment to collection. The ingots are gone as soon as the craft has
    /// started, not when it is collected.
    /// </summary>
    [Fact]
    public void A_craft_costs_its_ingredients_and_gives_one_item_for_two_taps() =>
        New.Run(() =>
        {
            var updates = new List<UIMessage>();
            // Subscribed before the start, so the empty list further down proves that neither
            // starting nor waiting raises the signal. The end of the craft raises it once.
            _pair.GetService<UIMessenger>().Subscribe(GameEvents.CRAFT_DATA_UPDATED, updates.Add);
            long ingots = CountOwned("ingot");
            long swords = CountOwned(Sword);
            StartCraft("make_sword_1");
            Assert.Equal(ingots - IngotsForSword, CountOwned("ingot"));

            // Stops five seconds before the end. The next wait of seven seconds then goes two
            // seconds past it, which leaves time for the signal to arrive.
            Wait(OnlySlot.ElapsedSeconds - 5);
            Assert.False(OnlySlot.IsCanTakeResult);
            Assert.Empty(updates);
            Wait(7);
            Assert.True(OnlySlot.IsCanTakeResult);
            Assert.Single(updates);

            // The second request comes before the reply to the first one.
            Controller.TakeItem(OnlySlot.CraftUid, isAutoTake: false, callback: null, ignoreFullInventory: false);
            // Null means that the second request gave no item. The first one has no callback, so
            // its sword shows up only in the count on the next line.
            Assert.Null(CollectCraft());
            Assert.Equal(swords + 1, CountOwned(Sword));
            Assert.Equal(1, Storage.GetRecipeProgress("make_sword_1"));
            Assert.Equal(0, Storage.AllActiveCraftCount);
        });

    /// <summary>
    /// The number of frames moves the moment of the loss, so that it hits the request at different
    /// stages of its way to the server and back.
    /// </summary>
    [Theory]
    [InlineData(0), InlineData(1), InlineData(2), InlineData(3)]
    public void A_lost_connection_neither_loses_nor_doubles_anything(int framesUntilLost) =>
        Middle.Run(() =>
        {
            long ingots = CountOwned("ingot");
            long maces = CountOwned("wpn_hammer_tank_01");

            // If a request is lost, the player repeats it.
            Controller.StartCraftItem(buildId: "", "make_mace_1", itemUIDs: [], itemCraftCallback: null);
            // After the reconnect, the storage tells whether the server got the request. An active
            // craft means it is already paid, and starting again would cost three more ingots. No
            // active craft means nothing was paid, so the start is repeated.
            LoseConnection(framesUntilLost);
            if (Storage.AllActiveCraftCount == 0)
                StartCraft("make_mace_1");
            Wait(OnlySlot.ElapsedSeconds);
            // The same rule in reverse: if the slot is still in use after the reconnect, the
            // collection did not happen and is repeated. If it is empty, the mace has already been
            // handed over.
            Controller.TakeItem(OnlySlot.CraftUid, isAutoTake: false, callback: null, ignoreFullInventory: false);
            LoseConnection(framesUntilLost);
            if (Storage.AllActiveCraftCount > 0)
                CollectCraft();

            // These totals hold for both paths above: three ingots less, one mace more and one
            // step of progress, whether or not a request had to be repeated.
            Assert.Equal(ingots - IngotsForMace, CountOwned("ingot"));
            Assert.Equal(maces + 1, CountOwned("wpn_hammer_tank_01"));
            Assert.Equal(1, Storage.GetRecipeProgress("make_mace_1"));
        });

    /// <summary>
    /// Each error gets its own preparation on the server, and then all share the same start and the
    /// same checks.
    /// </summary>
    [Theory]
    [
        InlineData("error_no_money"),
        InlineData("error_recipe_unknown"),
        InlineData("error_requirements"),
        InlineData("error_no_free_slot")
    ]
    [InlineData("error_item_locked"), InlineData("error_item_worn"), InlineData("error_item_not_found")]
    public void A_refused_craft_start_costs_nothing(string error) =>
        Middle.Run(() =>
        {
            ExpectRefusal(error);
            // The callback below reassigns both variables, so it must have run before
            // StartCraftItem reads them. Cases that leave them alone start the plain sword without
            // chosen items.
            var recipe = "make_sword_1";
            var uids = new List<string>();
            ChangeOnServer(turn =>
            {
                var spare = turn.Account.Inventory.Find(item => item.OccupiesSlot);
                // Takes away all planks and leaves the ingots, so the ingot count at the end can
                // still show whether a refused start took part of the price.
                if (error == "error_no_money")
                    turn.Pay(ItemType.COIN.Of("plank", turn.Account.CountItems("plank")));
                // Uses the same recipe as the next case, but the player does not own it here.
                if (error == "error_recipe_unknown")
                    recipe = "make_sword_4";
                if (error == "error_requirements")
                {
                    // With the recipe granted, the start gets past the check for unknown recipes
                    // and fails on the requirements instead.
                    recipe = "make_sword_4";
                    turn.Grant(ItemType.RECIPE.Of(recipe));
                }
                if (error == "error_no_free_slot")
                    turn.Account.Limits.CraftSlotLimit = 0;
                if (error == "error_item_locked")
                {
                    // The item exists and could be handed in, but it is locked through the same
                    // request that a client would send. The lock is therefore the reason for the
                    // refusal.
                    uids = [spare.Id];
                    turn.ExecuteRequest(
                        RemoteEventName.item_lock,
                        new ItemSetLockedModel { ArtifactIds = uids, Locked = true }
                    );
                }
                // Picks an item that is being worn. Find returns null if there is none, so the
                // saved game must have at least one equipped item.
                if (error == "error_item_worn")
                    uids = [turn.Account.Inventory.Find(item => item.Status == ItemStatus.EQUIPPED).Id];
                if (error == "error_item_not_found")
                    uids = ["gone"];
            });

            // A refusal is reported as a craft without an item.
            long ingots = CountOwned("ingot");
            // A list instead of a single variable, because Assert.Single then also proves that the
            // callback ran exactly once. A variable holding null could not be told from a callback
            // that never came.
            var startedItems = new List<ItemBase>();
            Controller.StartCraftItem(buildId: "", recipe, uids, startedItems.Add);
            _pair.Step(5);
            Assert.Null(Assert.Single(startedItems));
            Assert.Equal(ingots, CountOwned("ingot"));
            Assert.Equal(0, Storage.AllActiveCraftCount);
        });

    /// <summary>
    /// The refused attempt must leave the craft in its slot, so that the same craft can still be
    /// collected once its time is over.
    /// </summary>
    [Fact]
    public void Collecting_too_early_is_refused_and_does_not_block_the_craft() =>
        New.Run(() =>
        {
            ExpectRefusal("error_craft_not_ready");
            var signals = new List<TakeItemSignal>();
            using var listening = _pair.GetService<GameMessenger>().Subscribe<TakeItemSignal>(signals.Add);
            StartCraft("make_sword_1");
            Assert.Null(CollectCraft());
            // A refusal still sends one signal, with an empty reward, while the callback's result
            // is null. Listeners to the signal must therefore cope with an empty list.
            Assert.Empty(Assert.Single(signals).Reward);
            Wait(OnlySlot.ElapsedSeconds);
            Assert.Single(CollectCraft());
        });

    [Fact]
    public void Two_crafts_collected_at_once_each_get_their_own_reply() =>
        New.Run(() =>
        {
            StartCraft("make_sword_1");
            StartCraft("make_plank");
            Wait(100);
            var results = new List<string>();
            // No frame runs between the two calls, so both requests are under way together. Each
            // callback captures its own slot, which ties the reply to the craft that asked for it.
            foreach (var slot in Storage.AllActiveCrafts)
                Controller.TakeItem(
                    slot.CraftUid,
                    false,
                    (rewards, _, _, _) => results.Add($"{slot.craftItem.ItemId} {rewards[0].TemplateId}"),
                    false
                );
            _pair.Step(5);
            // Mixed-up replies would pair "make_plank" with a sword. The order is that of the
            // callbacks, and the plank comes first although it was started second.
            Assert.Equal(["make_plank plank", $"make_sword_1 {Sword}_common"], results);
        });

    [Theory]
    [InlineData(0, false), InlineData(61, false)]
    [InlineData(1234, true)] // By then, the bow is finished.
    public void Speeding_up_costs_the_price_shown_on_the_slot(int secondsWaited, bool isFree) =>
        Late.Run(() =>
        {
            // The scroll raises the speed before the craft starts, so the shown price must take it
            // into account. It lasts 1800 seconds and so covers even the longest wait of 1234.
            ChangeOnServer(turn => turn.Grant(ItemType.MODIFIER.Of("haste_1")));
            StartCraft("make_bow_3");
            Wait(secondsWaited);

            // Read right before the requests, since the price depends on the time that is left.
            long price = OnlySlot.craftItem.SpeedUpCostInRubies.ItemCount;
            Assert.Equal(isFree, price == 0);

            // A double tap costs the price only once.
            long gems = CountOwned("hard");
            // Both calls are made before a frame runs. If the second were charged too, the gems
            // would fall by twice the price.
            Controller.SpeedUpItem(OnlySlot.CraftUid, callback: null, ignoreFullInventory: false);
            Controller.SpeedUpItem(OnlySlot.CraftUid, callback: null, ignoreFullInventory: false);
            _pair.Step(5);
            Assert.Equal(gems - price, CountOwned("hard"));
            Assert.Equal(0, Storage.AllActiveCraftCount);
        });

    /// <summary>
    /// Twelve seconds at 20 gems an hour are about 0.07 gems, but the price is 1, so fractions are
    /// rounded up. Forty seconds would cost 1 as well, yet a new player pays nothing. The saved
    /// game is given by name because attributes accept only constants.
    /// </summary>
    [Theory]
    [InlineData("new", 40, 0)]
    [InlineData("middle", 12, 1)]
    [InlineData("middle", 9, 0)] // The last ten seconds are free.
    public void Speeding_up_is_free_for_new_players_and_in_the_last_seconds(
        string savedGame,
        int secondsLeft,
        long price
    ) =>
        new SavedGameRunner(this, savedGame).Run(() =>
        {
            StartCraft("make_mace_1");
            Wait(OnlySlot.ElapsedSeconds - secondsLeft);
            long gems = CountOwned("hard");
            Assert.Equal(price, OnlySlot.GetSpeedUpCost(GemsPerHour));
            Assert.Equal(price == 0, OnlySlot.IsCanUpgradeForFree.Value);
            // Started just before the request, so the recorded calls belong to the speed-up.
            // Single fails if the analytics call is missing or sent twice.
            using var services = new ServiceRecorder().Start();
            Controller.SpeedUpItem(OnlySlot.CraftUid, callback: null, ignoreFullInventory: false);
            _pair.Step(5);
            Assert.Equal(gems - price, CountOwned("hard"));
            Assert.Equal(0, Storage.AllActiveCraftCount);
            string analyticsCall = services.Calls.Single(call => call.StartsWith("analytics boost_craft "));
            // A free speed-up must report an empty currency name. Otherwise the statistics would
            // show gems being spent where none were.
            Assert.Contains($"\"currency_name\":\"{(price == 0 ? "" : "hard")}\"", analyticsCall);
        });

    /// <summary>The slot must also know when speeding up is no longer free.</summary>
    [Fact]
    public void Only_the_first_crafts_can_be_sped_up_for_free() =>
        New.Run(() =>
        {
            int freeCrafts = BuiltContent.Game.Tables.CraftsHurriedForFree;
            long gems = CountOwned("hard");
            // Runs once more than there are free crafts. With three of them, rounds 0 to 2 cost
            // nothing and round 3 costs one gem.
            for (int i = 0; i <= freeCrafts; i++)
            {
                // Checks the round before this one: up to the last round, no gem may have been
                // spent.
                Assert.Equal(gems, CountOwned("hard"));
                StartCraft("make_ingot");
                Assert.Equal(i < freeCrafts ? 0 : 1, OnlySlot.GetSpeedUpCost(GemsPerHour));
                Controller.SpeedUpItem(OnlySlot.CraftUid, callback: null, ignoreFullInventory: false);
                _pair.Step(5);
            }
            Assert.Equal(gems - 1, CountOwned("hard"));
        });

    [Fact]
    public void A_time_stone_shortens_a_craft_and_a_large_one_finishes_it() =>
        Late.Run(() =>
        {
            // Raises the recipe's mastery first, so that the log check at the end sees a later
            // step than the first.
            ChangeOnServer(turn => turn.IncreaseCraftCount("make_spear_1", 10));
            StartCraft("make_spear_1");
            // Kept in a variable because the craft is gone from the storage after the large stone,
            // and OnlySlot would then fail. Its recipe id is still needed for the log.
            var slot = OnlySlot;
            long stones = CountOwned("stone_1");
            int completedCrafts = 0;
            float progressBefore = slot.GetCurrentProgress();

            // A small stone does 30 units of work, and a large one 600.
            UseStone("stone_1");
            Assert.Equal(stones - 1, CountOwned("stone_1"));
            Assert.Equal(0, completedCrafts);
            // The stone accounts for 30. The rest, up to 1, is the normal work done while the
            // frames run.
            Assert.InRange(slot.GetCurrentProgress() - progressBefore, 30, 31);
            UseStone("stone_3");
            Assert.Equal(1, completedCrafts);
            Assert.Equal(0, Storage.AllActiveCraftCount);

            Assert.Equal(2, _pair.Log.Count(line => line.Contains(" time_stones_using|")));

            // The log names the recipe with its current step of mastery.
            Assert.Contains(slot.craftItem.Uid, Assert.Single(_pair.Log, line => line.Contains(" CraftComplete|")));

            // The callback runs only if the stone finishes the craft, which is why the count is
            // still 0 after the small one.
            void UseStone(string stone)
            {
                Controller.UseTimeStoneItem(
                    slot,
                    (ItemCraftBooster)_pair.GetService<ArtifactsStorage>().GetItem(stone),
                    (_, _, _, _) => completedCrafts++,
                    false
                );
                _pair.Step(5);
            }
        });

    [Fact]
    public void Workers_and_scrolls_speed_up_a_running_craft_without_losing_progress() =>
        Middle.Run(() =>
        {
            StartCraft("make_spear_1");
            Wait(120);
            var progressBefore = OnlySlot.GetCurrentProgress();
            var speedBefore = OnlySlot.craftItem.GetModifiedEfficiency();
            // Needs a saved game with at least one free worker.
            var worker = _pair.GetService<Player>().UnitStorage.FreeWorkers[0];
            Controller.SetWorker(worker.Id, worker.TemplateId, "house_forge");
            ChangeOnServer(turn => turn.Grant(ItemType.MODIFIER.Of("haste_1")));
            Assert.Equal(
                speedBefore + worker.EfficiencyWithoutBoost + SpeedOfScroll,
                OnlySlot.craftItem.GetModifiedEfficiency()
            );
            // The new speed may count only from now on. Had the scroll been applied to the 120
            // seconds already worked, the progress would jump by 300 / 3600 * 120 = 10 units, far
            // outside this range.
            Assert.InRange(OnlySlot.GetCurrentProgress() - progressBefore, -0.5, 1);

            bool hasEnded = false;
            // Subscribed only after the worker and the scroll are in place, so updates caused by
            // them cannot set the flag.
            _pair.GetService<UIMessenger>().Subscribe(GameEvents.CRAFT_DATA_UPDATED, _ => hasEnded = true);
            Wait(OnlySlot.ElapsedSeconds + 2);
            Assert.True(hasEnded);
            Assert.Single(CollectCraft());
        });

    [Fact]
    public void A_scroll_that_expires_while_the_player_is_offline_counts_until_its_end() =>
        Late.Run(
            () =>
            {
                // The tables below raise the work of all recipes to 100,000, so the bow is still
                // running after the hour and its progress can be measured.
                StartCraft("make_bow_3");
                double speedWithoutScroll = OnlySlot.craftItem.GetModifiedEfficiency();
                ChangeOnServer(turn => turn.Grant(ItemType.MODIFIER.Of("haste_1")));
                double speedOfScroll = OnlySlot.craftItem.GetModifiedEfficiency() - speedWithoutScroll;
                Assert.True(speedOfScroll >= SpeedOfScroll); // Other modifiers make it more effective.

                // The clock moves while the server is down, and the client is restarted
                // afterwards. Neither side sees the scroll run out, so the progress must be worked
                // out from the times alone.
                _pair.Server.IsDown = true;
                _pair.Server.Time.Advance(TimeSpan.FromHours(1));
                _pair.Server.IsDown = false;
                _pair.RestartClient().StartGame();

                // In this hour, the scroll has only helped for half of the time.
                double workOfScroll = OnlySlot.GetCurrentProgress() - speedWithoutScroll;
                // One hour of base work equals the base speed, so subtracting it leaves the
                // scroll's share. At a speed of 300, that is 150 to 160. Counting the scroll for
                // the whole hour would give 300, and dropping it would give about 0.
                Assert.InRange(workOfScroll, speedOfScroll / 2, speedOfScroll / 2 + 10);
            },
            config => config.CraftRecipes.ForEach(recipe => recipe.ProgressNeed = 100_000)
        );

    [Fact]
    public void Craft_items_use_the_level_of_their_recipe_and_resources_level_zero() =>
        Late.Run(() =>
        {
            // Covers all recipes in the tables, including ones added later. A result that is a
            // currency has level 0, whatever the recipe's level is.
            Assert.All(
                Storage.AllCraftData.Values.SelectMany(data => data.CraftItems.Values),
                item =>
                    Assert.Equal(item.MainItemResult is PlayerCurrency ? 0 : item.recipeConfig.Level, item.ItemLevel)
            );
        });

    /// <summary>
    /// A null price stands for a refusal. The last case shows that agreeing to pay costs nothing as
    /// long as there is room.
    /// </summary>
    [Theory]
    [InlineData(true, false, null)] // Refused.
    [InlineData(true, true, PriceWithoutRoom)]
    [InlineData(false, true, 0L)]
    public void Collecting_a_craft_costs_gems_only_if_the_storage_is_full(bool isFull, bool isUnlimited, long? price) =>
        New.Run(() =>
        {
            ExpectRefusal(price == null ? "error_inventory_full" : null);
            // Grants one sword for each free slot, so none is left for the crafted one.
            if (isFull)
                ChangeOnServer(turn =>
                    turn.Grant(ItemType.ITEM.Of(Sword + "_common", turn.Account.FreeInventorySlots))
                );
            StartCraft("make_sword_1");
            Wait(OnlySlot.ElapsedSeconds);

            long gems = CountOwned("hard");
            // Null means refused, and then the gems must stay as they were, hence the price of 0
            // in the last check.
            bool isCollected = CollectCraft(isUnlimited) != null;
            Assert.Equal(price != null, isCollected);
            Assert.Equal(gems - (price ?? 0), CountOwned("hard"));
        });

    /// <param name="outcomes">
    /// First the chances for a higher rarity, until one fails, and then the chance for a double result.
    /// </param>
    /// <param name="notice">A text, a note about the rarity, or a whole screen for a rare item.</param>
    [Theory]
    [
        InlineData("false true", "common common", "Twice as many!"),
        InlineData("true false false", "uncommon", "note"),
        InlineData("true true", "rare", "screen")
    ]
    public void Luck_doubles_a_result_or_makes_it_rarer(string outcomes, string rarities, string notice) =>
        New.Run(() =>
        {
            // In "true false false", the first chance lifts common to uncommon, the second stops
            // the climb and the third denies a double. In "true true", two steps lead to rare.
            SetNextOutcomes([.. outcomes.Split(' ').Select(bool.Parse)]);
            Assert.Equal(
                rarities.Split(' ').Select(rarity => $"{Sword}_{rarity}"),
                CraftAndCollect("make_sword_1").Select(item => item.TemplateId)
            );
            Assert.Equal(notice == "screen", _pair.GetService<RewardModel>().CurrentReward is CraftResultRewardData);
            // The notice appears some frames after the collection, so the texts can be read only
            // after these steps.
            _pair.Step(40);
            // Replaces the placeholder with the text from the game's settings, so the test does
            // not depend on its wording.
            if (notice == "note")
                notice = _pair
                    .GetService<SpecialReactiveProperty<UISettings>>()
                    .Value.GetNotificationRarityText(Rarity.Uncommon);
            if (notice != "screen")
                Assert.Contains(notice, Screen.Texts);
        });

    /// <param name="outcomes">
    /// First the recipe's own chances for a higher rarity, until one fails, and then the one for a double result. After
    /// them come the chances of the two modifiers, in the opposite order.
    /// </param>
    [Theory]
    [
        InlineData("false false true false", "common common", false),
        InlineData("false true true false", "common common common common", true)
    ]
    [InlineData("false false false true", "uncommon", false), InlineData("true false false false true", "rare", true)]
    public void A_bonus_from_a_modifier_is_flagged_and_not_announced_as_luck(
        string outcomes,
        string rarities,
        bool isAnnounced
    ) =>
        New.Run(
            () =>
            {
                ChangeOnServer(turn =>
                    turn.Grant(
                        ItemType.MODIFIER.Of("craft_double_chance"),
                        ItemType.MODIFIER.Of("craft_rarity_upgrade")
                    )
                );
                StartCraft("make_sword_1");
                Wait(OnlySlot.ElapsedSeconds);

                // Set only when the craft is finished, so the first chance drawn is the first one
                // of the collection. In "false true true false", the recipe doubles one sword to
                // two and the modifier doubles these to four.
                SetNextOutcomes([.. outcomes.Split(' ').Select(bool.Parse)]);
                string receivedRarities = null;
                (bool IsDoubled, bool IsRarer) byModifier = default;
                Controller.TakeItem(
                    OnlySlot.CraftUid,
                    false,
                    (rewards, _, isDoubled, isRarer) =>
                    {
                        // Keeps the part after the last underscore, so
                        // "wpn_sword_warrior_01_common" becomes "common".
                        receivedRarities = string.Join(' ', rewards.Select(item => item.TemplateId.Split('_')[^1]));
                        byModifier = (isDoubled, isRarer);
                    },
                    false
                );
                _pair.Step(45);
                bool isSeveral = rarities.Contains(' ');
                Assert.Equal(rarities, receivedRarities);
                // In each case just one modifier succeeds, so exactly one flag is set. A space in
                // the expected rarities means that it was the one for doubling.
                Assert.Equal((isSeveral, !isSeveral), byModifier);

                // Only the recipe's own luck is announced.
                string note = isSeveral
                    ? "Twice as many!"
                    : _pair
                        .GetService<SpecialReactiveProperty<UISettings>>()
                        .Value.GetNotificationRarityText(Rarity.Uncommon);
                // In the rare case, the recipe's luck reaches uncommon and the modifier adds the
                // last step. The note therefore speaks of uncommon, although the player receives a
                // rare sword.
                Assert.Equal(isAnnounced, Screen.Texts.Contains(note));
            },
            config =>
                config.ModifierTemplates.AddRange(
                    from type in (ModifierTargetType[])
                        [ModifierTargetType.craft_double_chance, ModifierTargetType.craft_rarity_upgrade]
                    select new ModifierTemplateClientView
                    {
                        // The id is the name of the enum value, which is the id that the grants
                        // above ask for.
                        Id = $"{type}",
                        TargetType = type,
                        TargetId = "house_forge",
                        MathType = ModifierMathType.ADDITIVE,
                        MathValue = 10,
                    }
                )
        );

    [Theory]
    [
        InlineData("merge_wpn_axe_warrior_01_rare", true, "wpn_axe_warrior_01_rare"),
        InlineData("merge_catalyst_02", true, "catalyst_02")
    ]
    [InlineData("merge_wpn_axe_warrior_01_rare", false, "wpn_axe_warrior_01_uncommon")]
    public void A_merge_gives_the_next_rarity_or_returns_one_item(string merge, bool isLucky, string result) =>
        Middle.Run(() =>
        {
            // Started on the server instead of through the controller, because the chance is set
            // on the running craft itself. At 50, the outcome depends on the draw chosen below.
            // The refresh then tells the client about the craft.
            ChangeOnServer(turn =>
            {
                turn.StartCraft(turn.GetUsableRecipe(merge, RecipeTypes.Merge)).MergeChance = 50;
                turn.Refresh(RemoteEventName.player);
            });
            SetNextOutcomes(isLucky);
            Wait(OnlySlot.ElapsedSeconds);
            Assert.Equal(result, Assert.Single(CollectCraft()).TemplateId);
            Assert.Equal(0, Storage.GetRecipeProgress(merge)); // Merges have no mastery.
        });

    [Fact]
    public void One_id_selects_a_stack_of_items_and_better_ones_need_confirmation() =>
        Late.Run(
            () =>
            {
                // The recipe needs two uncommon swords. The common one is not good enough.
                RemoveGear(BetterSword);
                // With the other swords of this kind removed, the player has exactly one that is
                // too poor and a stack of three that is better than needed.
                ChangeOnServer(turn =>
                    turn.Grant(ItemType.ITEM.Of(BetterSword + "_common"), ItemType.ITEM.Of(BetterSword + "_epic", 3))
                );
                var plan = GetCraftInfo("make_sword_3");
                Assert.True(plan.IsNeedConfirmAnyArtifact());
                // Accepting the items stands for the player's confirmation. Before it, the plan
                // reports that a better item than required would be used up.
                plan.SetConsumptionMode();
                plan.AcceptAllItmes();
                Assert.False(plan.IsNeedConfirmAnyArtifact());
                Assert.Equal(Rarity.Epic, plan.CurrentItemForCraft.ItemRarity);

                // Two of the three epic swords are used up.
                Controller.StartCraftItem(
                    "",
                    "make_sword_3",
                    [.. plan.GetArtifactUIDs(), .. plan.GetArtifactUIDs()],
                    null
                );
                // The id is passed twice because the changed recipe needs two swords and the stack
                // has a single id. Three epic swords minus two leave one, and the common one stays
                // untouched.
                _pair.Step(5);
                Assert.Equal(1, CountOwned(BetterSword + "_common"));
                Assert.Equal(1, CountOwned(BetterSword + "_epic"));
            },
            config =>
                config
                    .CraftRecipes.FindAll(x => x.TemplateId == "make_sword_3")
                    .ForEach(x => x.Ingredients[0].Value = 2)
        );

    [Fact]
    public void A_craft_with_a_removed_recipe_frees_its_slot() =>
        New.Run(() =>
        {
            ExpectRefusal("Craft does not exist in recipes. Id: make_nothing UID: old");
            ChangeOnServer(turn =>
            {
                // Put straight into the account, since a normal start would refuse a recipe that
                // does not exist.
                turn.Account.RunningCrafts.Add(
                    new()
                    {
                        Record = new()
                        {
                            Uid = "old",
                            CraftId = "make_nothing",
                            HouseType = "house_forge",
                        },
                    }
                );
                turn.Refresh(RemoteEventName.player);
            });
            // Gives the client and the server time to react to the refreshed player. The test
            // itself sends no request to remove the craft.
            _pair.Step(10);
            Assert.Equal(0, QueryServer(turn => turn.Account.RunningCrafts.Count));
        });
}
