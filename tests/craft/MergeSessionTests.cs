/*
 * Plays merges and upgrade offers through the game's own screens, by tapping objects or texts as a
 * player would. Prepare gives the pieces and selects the merge, and Start also begins it and
 * returns to the town. RunTurn changes the state on the server, and SetNextOutcomes fixes the
 * random draws, which are used up in order. It must therefore be called before the tap that
 * collects or speeds up the craft. The results are read from the client's inventory, screens and
 * storages.
 */
namespace Korvo.Tests.Craft;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.LocalServer;
using Korvo.Remote;
using Korvo.UI;
using Korvo.Workshop;

public sealed class MergeSessionTests
{
    /// <summary>
    /// A merge uses two rare swords and makes an epic one. Its recipe is named "merge_" plus the id
    /// of the result, so these ids must match the templates exactly.
    /// </summary>
    const string Rare = "wpn_sword_warrior_02_rare";
    const string Epic = "wpn_sword_warrior_02_epic";

    [Fact]
    public void A_merge_with_a_catalyst_succeeds_in_the_town() =>
        PlaySession.Middle.Run(game =>
        {
            // Prepare only selects the merge. Nothing has started yet, so the card of the odds can
            // be opened and left again.
            Prepare(game).SaveScreenshot("merge-screen.png").Tap("odds").SaveScreenshot("merge-card.png").GoBack();

            const string chanceWithoutCatalyst = "40%";
            // The same chance is expected three times: at first, after leaving the choice of
            // catalysts without taking one, and after clearing one that was taken. A catalyst that
            // still counted would change the number.
            game.Tap("Merge").ExpectVisible(chanceWithoutCatalyst).Wait(Seconds(2)).SaveScreenshot("merge-new.png");
            game.Tap("catalyst").SaveScreenshot("merge-catalysts.png").GoBack().ExpectVisible(chanceWithoutCatalyst);
            game.Tap("catalyst").Tap("CatalystChoice").Tap("clear").ExpectVisible(chanceWithoutCatalyst);

            // A double tap starts one merge, which uses one of the player's two catalysts.
            game.Tap("catalyst")
                .Tap("CatalystChoice")
                .SaveScreenshot("merge-catalyst.png")
                .TapWithoutWaiting("brew")
                .TapWithoutWaiting("brew")
                .Wait(Seconds(2))
                .WaitForIdle();
            Assert.Equal("CraftScreenNode", Screen.CurrentNode);
            Assert.Equal(1, game.Inventory.GetTotalItemCount("catalyst_01"));

            // The outcome is set after the merge has run its time, because success is drawn when
            // the result is collected and not when the merge starts.
            game.ReturnToTown()
                .Wait(TimeSpan.FromDays(1))
                .SetNextOutcomes(true)
                .Tap("TakeCraftButton")
                .Wait(Seconds(1))
                .WaitForIdle();
            if (Screen.FindObjects("Continue").Any())
                game.Tap("Continue"); // The master has reached a new level.
            game.Wait(Seconds(1))
                .WaitForIdle()
                .ExpectVisible("Success!")
                .SaveScreenshot("merge-success.png")
                .Tap("take");
            Assert.Equal(1, game.Inventory.GetTotalItemCount(Epic));
        });

    [Fact]
    public void A_merge_can_fail_while_the_player_watches() =>
        PlaySession.Middle.Run(game =>
        {
            // No outcome is listed, so neither the merge nor an offer to save it succeeds.
            Start(game).Tap("merging").SaveScreenshot("merge-running.png").SetNextOutcomes();
            string firstPrice = GetShownPrice();
            // Two thirds of the remaining time pass, which must lower the price of hurrying. The
            // product comes before the division because these are integers: 100 seconds give 200 /
            // 3 = 66, while 2 / 3 alone would be 0.
            game.Wait(Seconds(game.GetService<CraftStorage>().AllActiveCrafts[0].ElapsedSeconds * 2 / 3))
                .Wait(Seconds(1));
            Assert.NotEqual(firstPrice, GetShownPrice());

            // The remaining time is read anew, since most of it is gone. Two more seconds make
            // sure that the merge ends while its popup is still open.
            game.Wait(Seconds(game.GetService<CraftStorage>().AllActiveCrafts[0].ElapsedSeconds + 2))
                .Wait(Seconds(1))
                .WaitForIdle()
                .Wait(Seconds(1));
            game.ExpectVisible("Not this time…").SaveScreenshot("merge-failure.png").Tap("take");
            // A failure costs one of the two pieces. The other one comes back.
            Assert.Equal(1, game.Inventory.GetTotalItemCount(Rare));
            Assert.Equal(0, game.Inventory.GetTotalItemCount(Epic));

            static string GetShownPrice() =>
                Assert.Single(Screen.FindObjects("hurry/price")).GetComponent<Label>().Text;
        });

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Paying_for_a_merge_result_in_a_full_storage_needs_confirmation(bool isHurried) =>
        PlaySession.Middle.Run(game =>
        {
            // The storage is filled only after the merge has started. The two pieces have left it
            // by then, and the grant takes exactly the slots that are free, so there is no room
            // for the result.
            Start(game)
                .SetNextOutcomes(true)
                .RunTurn(turn =>
                    turn.Grant(ItemType.ITEM.Of("wpn_sword_warrior_01_common", turn.Account.FreeInventorySlots))
                );
            game.Tap("merging");
            if (isHurried)
                game.Tap("hurry").Tap("Spend");
            else
                game.Wait(Seconds(game.GetService<CraftStorage>().AllActiveCrafts[0].ElapsedSeconds + 2)).WaitForIdle();
            // The gems are counted before the question about the full storage, so that leaving it
            // can be shown to cost nothing.
            long gems = game.GetCurrencyAmount("hard");
            if (!isHurried)
                game.SaveScreenshot("merge-no-room.png").Tap("Open the pot");
            game.ExpectVisible("Squeeze it in").GoBack();
            Assert.Equal(gems, game.GetCurrencyAmount("hard"));
            // The merge must still be there after the refusal, since the player takes the same way
            // a second time below.
            Assert.Single(game.GetService<CraftStorage>().AllActiveCrafts);

            if (isHurried)
                game.Tap("hurry").Tap("Spend");
            else
                game.Tap("Open the pot");
            game.Tap("Squeeze it in").Tap("Spend").Wait(Seconds(2)).ExpectVisible("Success!").Tap("take");
            Assert.Equal(1, game.Inventory.GetTotalItemCount(Epic));
            // Only a decrease is checked, because the total depends on the way: the hurried merge
            // also has the price of its speed-up.
            Assert.True(game.GetCurrencyAmount("hard") < gems);
        });

    [Fact]
    public void A_failed_low_rarity_merge_shows_a_message_when_collected() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            Prefs.Set(PlayerPrefsConst.IS_FIRST_MERGE_SHOWED, 1);
            Start(game, "wpn_sword_warrior_02_common", "wpn_sword_warrior_02_uncommon")
                .Wait(TimeSpan.FromDays(1))
                .SetNextOutcomes();
            game.Tap("TakeCraftButton").ExpectVisible("merge.failed".Translate());
        });

    [Fact]
    public void A_merge_that_fails_after_a_speed_up_can_be_saved_with_rubies() =>
        PlaySession.Middle.Run(game =>
        {
            Start(game)
                .SetNextOutcomes(false, true) // The merge fails, but the player gets the offer.
                .Tap("merging")
                .Tap("hurry")
                .Tap("Spend")
                .Wait(Seconds(2))
                .Tap("take");
            game.Wait(Seconds(2))
                .WaitForIdle()
                .ExpectVisible("The merge has failed…")
                .SaveScreenshot("offer-merge.png");
            // Going back does not decline the offer. It stays on the screen, and "accept" can
            // still be tapped.
            game.GoBack().Tap("accept").Tap("Spend").Wait(Seconds(2)).ReturnToTown();
            // Saving the merge gives the epic sword in place of the rare one that a failure
            // leaves, not in addition to it.
            Assert.Equal(0, game.Inventory.GetTotalItemCount(Rare));
            Assert.Equal(1, game.Inventory.GetTotalItemCount(Epic));
        });

    [Fact]
    public void A_refused_merge_collection_does_not_exit_the_game() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            game.AllowErrors("error_craft_not_found");
            // The craft is removed on the server without a refresh. The client still shows it and
            // asks for its result, which the server has to refuse.
            Start(game).Wait(TimeSpan.FromDays(1)).RunTurn(turn => turn.Account.RunningCrafts.Clear());
            bool isLeaving = false;
            // The subscription must exist before the tap, or an exit caused by the refusal would
            // go unnoticed.
            using var listening = game.GetService<UIMessenger>()
                .Subscribe(UIEvents.UIEventsName.EXIT_APPLICATION, _ => isLeaving = true);
            // The refresh at the end brings the client back in line with the server, which no
            // longer has the craft.
            game.Tap("TakeCraftButton")
                .ExpectVisible("error_craft_not_found".Translate())
                .RunTurn(turn => turn.Refresh(RemoteEventName.player));
            Assert.False(isLeaving);
        });

    [Fact]
    public void An_unaffordable_upgrade_offer_returns_until_it_is_declined() =>
        PlaySession.Late.Run(game =>
        {
            game.AllowErrors("error_no_money");
            // He pays exactly as many gems as he owns, so none are left for the offer.
            game.RunTurn(turn => turn.Pay(ItemType.COIN.Of("hard", turn.Account.CountItems("hard"))));

            // The chances for a better result come before the one for an offer.
            game.SetNextOutcomes(false, false, false, false, true)
                .Tap("TakeCraftButton")
                .ExpectVisible("A stroke of luck!")
                .SaveScreenshot("offer-craft.png");

            // The offer must not appear in the shop, but after it.
            game.Tap("shop").Wait(Seconds(1)).WaitForIdle();
            Assert.Equal("ShopScreenNode", Screen.CurrentNode);
            game.GoBack().ExpectVisible("A stroke of luck!");

            // First, the player declines the question about his gems. Then he switches it off, and has too few.
            game.Tap("accept").Tap("Keep them");
            // While this timeout runs, the question about gems is skipped. The next tap on
            // "accept" therefore leads straight to the refusal for lack of money, after which the
            // offer has to come back.
            game.GetService<TimeoutsStorage>().Start(TimeoutType.UseRuby, 60);
            game.Tap("accept")
                .GoBack()
                .Wait(Seconds(1))
                .WaitForIdle()
                .ExpectVisible("A stroke of luck!")
                .Tap("Keep this one")
                .Wait(Seconds(2));
            // An offer lives in two places, the storage of offers and the queue of rewards.
            // Declining must clear both, because an entry left in the queue could be shown again.
            Assert.Empty(game.GetService<OfferStorage>().Offers);
            Assert.Empty(game.GetService<RewardModel>().Waiting.OfType<CraftOfferRewardData>());
        });

    [Fact]
    public void Merging_an_item_with_a_rune_needs_confirmation() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            Prepare(game)
                .RunTurn(turn =>
                {
                    // One of the two swords gets the rune, which is enough for the question. The
                    // refresh is needed because the client only learns of the change through it.
                    turn.Account.Inventory.Find(item => item.TemplateId == Rare).Customization.Rune = ItemType.RUNE.Of(
                        "rune_ember_1"
                    );
                    turn.Refresh(RemoteEventName.player);
                });
            game.Tap("Merge").Tap("brew").Tap("Cancel");
            // Cancelling starts nothing, so both swords remain. The popup stays open as well,
            // which is why "brew" can be tapped again right away.
            Assert.Equal(2, game.Inventory.GetTotalItemCount(Rare));

            game.Tap("brew").Tap("Merge anyway").Wait(Seconds(2)).WaitForIdle();
            Assert.Equal("CraftScreenNode", Screen.CurrentNode);
            Assert.Equal(0, game.Inventory.GetTotalItemCount(Rare));
        });

    [Fact]
    public void Certain_merges_can_skip_the_popup_which_also_leads_to_more_catalysts() =>
        PlaySession.Late.Run(game =>
        {
            // The merge is certain and uses two catalysts each time. Two merges leave 6 - 4 = 2,
            // so the player needs three of his own besides these.
            game.RunTurn(turn => turn.GrantBeyondLimits(ItemType.CATALYST.Of("catalyst_01", 3)))
                .SelectMerge("merge_catalyst_02");
            // After "again" has been tapped, the last "Merge" starts a second merge directly,
            // without the popup and its "brew" button.
            game.Tap("Merge")
                .Tap("again")
                .SaveScreenshot("merge-sure.png")
                .Tap("brew")
                .Wait(Seconds(2))
                .WaitForIdle()
                .Tap("Merge");
            Assert.Equal("CraftScreenNode", Screen.CurrentNode);
            Assert.Equal(2, game.Inventory.GetTotalItemCount("catalyst_01"));

            // The choice to skip the popup is kept as a timeout. Without this reset, the next tap
            // would start another merge instead of showing the popup.
            game.GetService<TimeoutsStorage>().ResetAll();
            game.Tap("Merge")
                .Tap("info")
                .SaveScreenshot("merge-tip.png")
                .Tap("blocker")
                .Tap("catalyst")
                .Tap("Make more");
            // "Make more" leaves the merge mode and selects an ordinary recipe. The selection is
            // passed on through the cache, so the test reads it there and checks that its result
            // is a catalyst.
            Assert.False(game.GetService<CraftStorage>().IsMergeModeActive);
            Assert.IsType<ItemCatalyst>(
                game.GetService<CacheDataController>()
                    .GetData<CraftItem>(UIConst.CRAFT_SELECTED_RECIPE_CACHE_NAME)
                    .MainItemResult
            );
        });

    static TimeSpan Seconds(int seconds) => TimeSpan.FromSeconds(seconds);

    /// <summary>Gives the player what he needs for a merge, and selects it on the craft screen.</summary>
    static Driver Prepare(Driver game, string piece = Rare, string result = Epic) =>
        game.RunTurn(turn =>
            {
                // Crafts from the saved session could occupy the slot that the merge needs. The
                // client must hear of the cleared slots too, or it would still show them as taken.
                turn.Account.RunningCrafts.Clear();
                turn.Refresh(RemoteEventName.player_state_craft_slots);
                turn.Grant(ItemType.ITEM.Of(piece, 2));
            })
            .SelectMerge("merge_" + result);

    /// <summary>Starts a merge without a catalyst.</summary>
    static Driver Start(Driver game, string piece = Rare, string result = Epic) =>
        Prepare(game, piece, result).Tap("Merge").Tap("brew").Wait(Seconds(2)).ReturnToTown();
}
