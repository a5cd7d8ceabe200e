/*
 * Follows crafts that are already running in the town: they count down, get sped up with gems or
 * time stones, are collected, and may stop in the middle of a chain. Most sessions arrange the
 * stock, call StartAndShowCraft, let time pass with Wait, and compare the amounts owned before and
 * after the tap under test. Chances are fixed with SetNextOutcomes before the craft is collected,
 * in the order in which the game asks for them. Where an animation or a single frame matters, the
 * tests tap without waiting or step the frames themselves, because the moment would otherwise have
 * passed.
 */
namespace Korvo.Tests.Craft;

using System.Numerics;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.EconomicModifiers;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.UI;

/// <summary>Sessions in which the player speeds up and collects crafts in the town.</summary>
public sealed class CraftSlotSessionTests : CraftFixture
{
    /// <summary>
    /// These ids have no rarity; tests that need one append it, as in "_common". The first and
    /// third sword are made by make_sword_1 and make_sword_3, and the second is an ingredient of
    /// the third.
    /// </summary>
    const string Sword = "wpn_sword_warrior_01";
    const string Second = "wpn_sword_warrior_02";
    const string Third = "wpn_sword_warrior_03";
    /// <summary>
    /// Each running craft shows one of these, so the tests also use it to find slots: " #2" picks
    /// the second.
    /// </summary>
    const string SpeedUpButton = "ShowSpeedUpButton";

    static bool IsFlying => Screen.FindObjects("FlyingSlot").Length > 0;

    [Theory]
    [InlineData(false, 1), InlineData(true, 2)]
    public void A_craft_counts_down_and_flies_to_the_storage(bool isDoubled, int count) =>
        New.Drawn.Run(() =>
        {
            // Amounts are compared with this count, so the test doesn't depend on the swords a new
            // player owns.
            long swords = CountOwned(Sword);
            StartAndShowCraft("make_sword_1");
            string[] textsBefore = Screen.Texts;
            Game.Wait(3);
            Assert.NotEqual(textsBefore, Screen.Texts); // The remaining time has changed.

            // With the first chance lost, the second one decides whether the craft yields one
            // sword or two.
            SetNextOutcomes(false, isDoubled); // The first chance is a higher rarity.
            // Tapping without waiting leaves the flight visible for the check; the count is
            // compared after it was seen.
            Game.Wait(TimeSpan.FromMinutes(2))
                .TapWithoutWaiting("Collect")
                .Pair.WaitUntil(() => IsFlying, "the flying sword");
            Game.Wait(0.6).SaveScreenshot($"Flight of {count}");
            Assert.Equal(swords + count, CountOwned(Sword));
            Assert.Equal(0, Storage.AllActiveCraftCount);
        });

    [Theory]
    [InlineData(false, "Lucky! It came out uncommon"), InlineData(true, "Masterpiece!")]
    public void A_craft_result_of_higher_rarity_is_announced(bool isTwoSteps, string message) =>
        New.Drawn.Run(() =>
        {
            StartAndShowCraft("make_sword_1").Wait(TimeSpan.FromMinutes(2));
            // After a first success the next chance is for another step of rarity, not for a
            // second item as in the test above.
            SetNextOutcomes(true, isTwoSteps);
            Game.Tap("Collect").Wait(0.5).ExpectVisible(message).CheckScreen(message.Replace("!", ""));
            // Two steps open a screen of their own, while a single step is announced without
            // leaving the town.
            Assert.Equal(isTwoSteps, Screen.CurrentNode != Driver.TownNode);
        });

    [Fact]
    public void Craft_slots_beyond_the_screen_can_be_reached_by_scrolling() =>
        Late.Drawn.Run(() =>
        {
            FillSlots(10, "make_bow_1");
            Game.CheckScreen("Ten slots");
            // Makes sure that the button is really out of reach, as the scrolling would prove
            // nothing otherwise.
            Assert.Empty(Screen.FindObjects("benches/more"));
            // The middle between the first two buttons, so that the scrolling starts in the gap
            // and doesn't press either.
            var betweenTwo = (Driver.GetScreenPoint(SpeedUpButton) + Driver.GetScreenPoint(SpeedUpButton + " #2")) / 2;
            Game.Scroll(betweenTwo, 20).Tap("benches/more");
            Assert.Equal("AddSlotPopupNode", Screen.CurrentNode);
        });

    [Fact]
    public void The_tooltip_scrolls_with_its_slot() =>
        Late.Run(() =>
        {
            FillSlots(10, "make_bow_1");
            Game.Tap(SpeedUpButton + " #4");
            // The distance before scrolling is the reference for each frame below.
            float distance = GetDistanceToTooltip();
            for (int frame = 0; frame < 10; frame++)
            {
                // Scrolls a little and checks after each single frame, so a tooltip that lags by
                // one frame and then catches up is noticed too.
                PlayerInput.Scroll(new(0, -0.2f));
                _pair.Step();
                Assert.Equal(distance, GetDistanceToTooltip(), 0.001f);
            }

            float GetDistanceToTooltip() =>
                FindSelectedSlot().Transform.Position.Y - Screen.FindObjects("tooltip")[0].Transform.Position.Y;

            // Finds the slot by the craft it shows, as remembered in the cache, and not by its
            // position among the buttons.
            SceneObject FindSelectedSlot() =>
                Screen
                    .FindObjects(SpeedUpButton)
                    .Single(slot =>
                        slot.GetComponentInParent<SubDataViewModel>().Object
                        == Game.GetService<CacheDataController>().GetData("CraftSelectedSlotForTooltip")
                    );
        });

    [Fact]
    public void An_item_upgraded_by_a_modifier_first_flies_with_its_old_rarity() =>
        New.Run(
            () =>
            {
                // "raise" is known only because the second argument of Run adds a modifier with
                // this id to the configuration. The two ids have to agree.
                ChangeOnServer(turn => turn.Grant(ItemType.MODIFIER.Of("raise")));
                StartAndShowCraft("make_sword_1").Wait(TimeSpan.FromMinutes(2));
                SetNextOutcomes(false, false, true); // The last chance is the modifier's.
                Game.TapWithoutWaiting("Collect");
                // The order counts: if the sword flew as uncommon from the start, the wait for the
                // common one would never end well. The comparison also demands exactly one icon in
                // flight.
                foreach (string shown in (string[])[Sword + "_common", Sword + "_uncommon"])
                    _pair.WaitUntil(
                        () =>
                            Screen
                                .FindObjects("FlyingSlot")
                                .Select(icon => ((ItemBase)icon.GetComponent<SubDataViewModel>().Object).ItemId)
                                .SequenceEqual([shown]),
                        shown
                    );
            },
            config =>
                config.ModifierTemplates.Add(
                    new()
                    {
                        Id = "raise",
                        TargetType = ModifierTargetType.craft_rarity_upgrade,
                        TargetId = "house_forge",
                        MathType = ModifierMathType.ADDITIVE,
                        MathValue = 10,
                    }
                )
        );

    [Fact]
    public void A_finished_craft_plays_its_sound_and_animation_only_once() =>
        New.Run(() =>
        {
            // Skips ids under which other tests may have marked crafts as seen.
            ChangeOnServer(turn => Enumerable.Range(0, 1000).ToList().ForEach(_ => turn.Account.CreateUid()));
            int soundCount = 0;
            // Disposed at the end of the session, so the counter doesn't go on listening
            // afterwards.
            using var listening = _pair
                .GetService<GameMessenger>()
                .Subscribe<PlayAudioEventSignal>(signal =>
                    soundCount += signal.EventReference.Path == "craft-done" ? 1 : 0
                );
            // ElapsedSeconds holds the time that is left, in spite of its name. The craft is
            // started before the argument is evaluated, so OnlySlot already exists, and two more
            // seconds take it past the end.
            StartAndShowCraft("make_sword_1").Wait(OnlySlot.ElapsedSeconds + 2);
            Assert.Equal(1, soundCount);
            Assert.True(IsTickMoving());

            // Leaving and returning shows the finished craft a second time, now without sound or
            // movement.
            Game.Tap("Heroes").ReturnToTown();
            Assert.Equal(1, soundCount);
            Assert.False(IsTickMoving());

            // The tick counts as moving if its scale differs from 1 in at least one of 100 frames.
            // The operator |= doesn't skip its right side, so each frame also checks that there is
            // exactly one tick.
            bool IsTickMoving()
            {
                bool isMoving = false;
                for (int frame = 0; frame < 100; frame++)
                {
                    _pair.Step();
                    isMoving |= Assert.Single(Screen.FindObjects("tick")).Transform.LocalScale.X != 1;
                }
                return isMoving;
            }
        });

    [Fact]
    public void Reaching_a_mastery_level_unlocks_the_next_recipe() =>
        Middle.Drawn.Run(() =>
        {
            // A single collected craft is enough here for the next step of mastery, after which
            // the second sword can be forged.
            StartAndShowCraft("make_sword_1")
                .Wait(TimeSpan.FromMinutes(2))
                .Tap("Collect")
                .Wait(2)
                .CheckScreen("Step of mastery")
                .ReturnToTown()
                .Tap("Craft");
            SelectRecipe("Forge", "make_sword_2").ExpectVisible("Forge it yourself");
        });

    [Fact]
    public void Filling_a_masters_experience_bar_raises_the_masters_level() =>
        New.Run(() =>
        {
            // Leaves the master one point short: if a level took 100 points, he would get 99. The
            // one craft below then fills the bar.
            ChangeOnServer(turn =>
                turn.TrainMaster("house_forge", turn.Config.GetBuildingMaster("house_forge", 1).LevelUpExp - 1)
            );
            StartAndShowCraft("make_sword_1")
                .Wait(TimeSpan.FromMinutes(2))
                .Tap("Collect")
                .Wait(2)
                .ExpectVisible("reward.master".Translate());
            Game.Tap("Continue").Tap("Craft").Tap("Forge").ExpectVisible("master/2");
        });

    [Fact]
    public void Server_changes_to_a_running_craft_are_shown_at_once() =>
        Late.Run(() =>
        {
            // The worker has to be in place before the craft starts, because his later training is
            // what shortens it.
            ChangeOnServer(turn =>
                turn.ExecuteRequest(
                    RemoteEventName.worket_set,
                    new WorkerSlotModel { WorkerId = "worker_1", HouseType = "house_forge" }
                )
            );
            StartAndShowCraft("make_greatsword_1");
            var shownTime = GetShownTime();
            // This is the time left, as a better worker lowers it.
            var secondsLeft = OnlySlot.ElapsedSeconds;

            // A better worker is faster.
            ChangeOnServer(turn => turn.TrainWorkers("house_forge", 1_000_000));
            // At least 1 second means that the craft is still running. At least 10 seconds less
            // can't be explained by the moment that passed in between.
            Assert.InRange(OnlySlot.ElapsedSeconds, 1, secondsLeft - 10);
            Assert.NotEqual(shownTime, GetShownTime());
            Game.PressKey(Key.T).ExpectVisible("TakeCraftButton");

            // Reads the label from the slot itself, so the test notices if the data changed but
            // the display did not. It works only with a single running craft.
            static string GetShownTime() =>
                Assert
                    .Single(Screen.FindObjects(SpeedUpButton))
                    .GetComponentInChildren<DateTimeDataView>()
                    .GetComponent<Label>()
                    .Text;
        });

    [Fact]
    public void Speeding_up_the_first_craft_is_free() =>
        New.Run(() =>
        {
            long gems = CountOwned("hard");
            long swords = CountOwned(Sword);
            StartAndShowCraft("make_sword_1")
                .Tap(SpeedUpButton)
                .ExpectVisible("This one's on the house!")
                .CheckScreen("Hurry for free")
                .Tap("Finish now");
            // Unchanged gems alone would also fit a button that does nothing, so the additional
            // sword is checked too.
            Assert.Equal(gems, CountOwned("hard"));
            Assert.Equal(swords + 1, CountOwned(Sword));
        });

    [Fact]
    public void A_quick_tap_that_closes_the_tooltip_does_not_open_a_building() =>
        Late.Run(() =>
        {
            // A point beside the label of the market, 120 units along the y axis, that still
            // belongs to the building. The second round proves this by opening it.
            var house = Driver.GetScreenPoint("Market") + new Vector2(0, 120);
            StartAndShowCraft("make_greatsword_1").Tap(SpeedUpButton);

            // The first tap only closes the tooltip.
            foreach (string node in (string[])[Driver.TownNode, "BaseBuildingScreenNode"])
            {
                // Pressed and released without a frame in between, which is the quick tap in
                // question. The same point is tapped in both rounds, so only the open tooltip can
                // make the difference.
                PlayerInput.MovePointer(house);
                PlayerInput.PressPointer();
                PlayerInput.ReleasePointer();
                Game.WaitForIdle();
                Assert.Equal(node, Screen.CurrentNode);
                Assert.Empty(Screen.FindObjects("Use a stone"));
            }
        });

    [Theory]
    [InlineData(false, "Spend"), InlineData(false, "Keep them"), InlineData(true, "Spend")]
    public void Finishing_a_craft_with_gems_needs_confirmation(bool isInPopup, string answer) =>
        Late.Run(() =>
        {
            StartAndShowCraft("make_greatsword_1");
            // There are two ways to the same question: the window behind "making", or the tooltip,
            // where the player first has to swap from stones to gems.
            if (isInPopup)
                Game.Tap("making");
            else
                Game.Tap(SpeedUpButton)
                    .Tap("swap")
                    .CheckScreen($"Ways to hurry, {answer}")
                    .Tap("with gems")
                    .CheckScreen($"Hurry with gems, {answer}");

            // Counted right before the purchase. With "Keep them" the gems must not go down and
            // the craft has to go on.
            long gems = CountOwned("hard");
            Game.Tap("Finish now").Tap(answer);
            bool isConfirmed = answer == "Spend";
            Assert.Equal(isConfirmed, CountOwned("hard") < gems);
            Assert.Equal(isConfirmed, Storage.AllActiveCraftCount == 0);
        });

    [Fact]
    public void The_speed_up_price_falls_while_its_window_is_open() =>
        Late.Run(() =>
        {
            StartAndShowCraft("make_greatsword_1").Tap("making");
            // The price of this moment, which the window has to show first.
            long price = OnlySlot.craftItem.SpeedUpCostInRubies.ItemCount;
            Game.ExpectVisible($"SpeedUpCraftPopupView/{price}");
            // Lets 70 percent of the remaining time pass: of 100 seconds, 30 would be left, so the
            // craft still runs and still has a price.
            Game.Wait(TimeSpan.FromSeconds(OnlySlot.ElapsedSeconds * 0.7)).Wait(1);
            Assert.True(OnlySlot.craftItem.SpeedUpCostInRubies.ItemCount < price);
            // The lower price has to reach the open window, not just the data behind it.
            Game.ExpectVisible($"SpeedUpCraftPopupView/{OnlySlot.craftItem.SpeedUpCostInRubies.ItemCount}");
        });

    /// <summary>
    /// Two reasons why paying is impossible: the player has no gems, or the recipes have no price
    /// at all. In the second case the configuration is changed before the session.
    /// </summary>
    [Theory]
    [InlineData(true), InlineData(false)]
    public void If_a_speed_up_cannot_be_paid_for_the_shop_is_offered(bool hasPrice) =>
        Late.Run(
            () =>
            {
                // Without this, a time stone could be offered and the shop would not come up.
                RemoveGear("stone_");
                if (hasPrice)
                    SetMaterial("hard", 0);
                // Not being able to pay must not block the craft: it finishes by itself and can be
                // collected.
                StartAndShowCraft("make_greatsword_1")
                    .Tap(SpeedUpButton)
                    .ExpectVisible("To the shop")
                    .Wait(TimeSpan.FromHours(1))
                    .Wait(2)
                    .Tap("Collect");
                Assert.Empty(Storage.AllActiveCrafts);
            },
            hasPrice ? null : config => config.CraftRecipes.ForEach(recipe => recipe.SpeedUpCost = [])
        );

    [Fact]
    public void The_largest_useful_time_stone_is_offered_and_wasting_one_needs_confirmation() =>
        Late.Run(() =>
        {
            // Removes the stones of this stage, so that the exact numbers below hold.
            RemoveGear("stone_");
            ChangeOnServer(turn =>
                turn.Grant(
                    ItemType.CRAFT_BOOSTER.Of("stone_1", 2),
                    ItemType.CRAFT_BOOSTER.Of("stone_2"),
                    ItemType.CRAFT_BOOSTER.Of("stone_3")
                )
            );

            // The greatsword needs 300 units of work. The stones do 30, 150 and 600.
            StartAndShowCraft("make_greatsword_1")
                .Tap(SpeedUpButton)
                .CheckScreen("Hurry with a stone")
                .Tap("Use a stone");
            // Of 300 units the large stone would waste half of its 600, so the middle one is taken
            // and about 150 remain.
            Assert.Equal("2 small, 0 middle, 1 large", DescribeStones());
            // No middle stone is left and 600 is still too much, so a small one goes and about 120
            // units remain.
            Game.Tap("Use a stone");
            Assert.Equal("1 small, 0 middle, 1 large", DescribeStones());

            // The large stone would do more than is left.
            string largest = Game.Inventory.CraftSpeedupItems.MaxBy(stone => stone.Progress).ItemIcon;
            Game.Tap("swap").Tap($"choices/{largest}").Wait(3).Tap("Use a stone").Tap("Use it");
            Assert.Equal("1 small, 0 middle, 0 large", DescribeStones());
            // The oversized stone finishes the craft, and it is collected without a further tap.
            Assert.Equal(0, Storage.AllActiveCraftCount);

            string DescribeStones() =>
                $"{CountOwned("stone_1")} small, {CountOwned("stone_2")} middle, {CountOwned("stone_3")} large";
        });

    /// <summary>
    /// The number is both the swords gained and the sign that gems were spent: 1 if the player
    /// pays, 0 if he puts it off.
    /// </summary>
    [Theory]
    [InlineData("Squeeze it in", 1), InlineData("Later", 0)]
    public void With_a_full_storage_the_player_can_pay_to_collect_a_craft(string answer, int collected) =>
        New.Run(() =>
        {
            StartAndShowCraft("make_sword_1").Wait(TimeSpan.FromMinutes(2));
            // Granting as many swords as the limit allows fills the storage, whatever is in it
            // already. This happens after the craft has finished and before it is collected.
            ChangeOnServer(turn =>
                turn.Grant(ItemType.ITEM.Of(Sword + "_common", turn.Account.Limits.InventorySizeLimit))
            );
            // Both are counted after the grant, which itself adds swords.
            long gems = CountOwned("hard");
            long swords = CountOwned(Sword);
            Game.Tap("Collect").Tap(answer);
            // Another reward appears here while the first question is still closing.
            if (collected > 0)
                Game.ShowReward(RewardsType.Simple).Tap("Spend").Tap("Collect");
            Assert.Equal(swords + collected, CountOwned(Sword));
            Assert.Equal(collected == 1, CountOwned("hard") < gems);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    [Theory]
    [InlineData("Take this", 1, 0), InlineData("Continue", 0, 1)]
    public void A_chain_stops_for_the_player_to_decide(string answer, int newSecondSwords, int newThirdSwords) =>
        Late.Run(() =>
        {
            // Without a second sword in stock, the recipe for the third has to make one first, and
            // this is what turns it into a chain.
            RemoveGear(Second);
            ChangeOnServer(turn => turn.IncreaseCraftCount("make_sword_3", 1));
            long secondSwords = CountOwned(Second);
            long thirdSwords = CountOwned(Third);
            Game.Tap("Craft");
            SelectRecipe("Forge", "make_sword_3")
                .Tap("by hand")
                .CheckScreen($"Recipe for a chain, {answer}")
                .Tap("Chain crafting")
                .ReturnToTown();
            // The first step is over after the hour and the chain waits. The answer is tapped
            // without waiting, so the reward appears while the question is still closing.
            Game.Wait(TimeSpan.FromHours(1))
                .Tap("Decide")
                .TapWithoutWaiting(answer)
                .ShowReward(RewardsType.Simple)
                .Tap("Collect");
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);

            // Only a continued chain has another step to wait for and to collect.
            if (newThirdSwords > 0)
                Game.Wait(TimeSpan.FromHours(1)).Tap("Collect");
            // "Take this" ends the chain with the second sword. "Continue" uses that sword up for
            // the third, so the number of second swords is the same as at the start.
            Assert.Equal(secondSwords + newSecondSwords, CountOwned(Second));
            Assert.Equal(thirdSwords + newThirdSwords, CountOwned(Third));
            Assert.Equal(0, Storage.AllActiveCraftCount);
        });

    [Fact]
    public void A_refused_collection_at_a_chain_stop_shows_no_flying_item() =>
        Late.Run(() =>
        {
            // Announced in advance, because the server is going to refuse the request on purpose.
            ExpectRefusal("error_craft_not_found");
            RemoveGear(Second);
            StartAndShowCraft("make_sword_3").Wait(TimeSpan.FromHours(1)).Tap("Decide");
            // Removes the craft on the server while the client still shows it, so the client asks
            // for something that no longer exists.
            QueryServer(turn => turn.Account.RunningCrafts.RemoveAll(_ => true));
            Game.TapWithoutWaiting("Take this");
            // Checked in each frame, since an icon that appears only until the refusal arrives
            // would be missed by a single check at the end.
            for (int frame = 0; frame < 30; frame++)
            {
                _pair.Step();
                Assert.False(IsFlying);
            }
            // Sends the player's data again, so that the client drops the craft the server no
            // longer has.
            ChangeOnServer(turn => turn.Refresh(RemoteEventName.player));
        });

    /// <summary>
    /// Waits until the game is idle, so that the slot can be tapped right away, and returns the
    /// driver so that calls can be chained.
    /// </summary>
    Driver StartAndShowCraft(string recipe)
    {
        StartCraft(recipe);
        return Game.WaitForIdle();
    }
}
