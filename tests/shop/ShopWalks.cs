/*
 * Walks a player through the shop and checks what he sees, owns and is told. Walk loads a saved
 * game and hands Through a Driver, whose calls are chained in the order of the player's steps;
 * game.Get looks into the client, and game.Pair acts on the server or disturbs the line between
 * the two. Walks that compare pictures with See are drawn, the others run Undrawn. Sight and Prefs
 * are static and shared, which is why the class belongs to an xUnit collection whose tests run one
 * at a time.
 */
namespace Korvo.Tests.Shop;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Mail;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.LocalServer;
using Korvo.Net;
using Korvo.Remote;
using Korvo.UI;

/// <summary>What a player does in the shop with the game's own money.</summary>
[Collection(nameof(OneClient))]
public sealed class ShopWalks
{
    /// <summary>
    /// The key of the confirming button's text. It has to go through Translate before it can be
    /// tapped.
    /// </summary>
    const string Spend = "use_ruby_popup_view.spend";

    /// <summary>
    /// A dead line, for 0.2 or 20 seconds, hides the contents from the player, who must hear of
    /// them later. With a working line and six seconds he sees them at once, and the cut that
    /// follows must not bring them up again.
    /// </summary>
    [Theory, InlineData(true, 0.2), InlineData(true, 20), InlineData(false, 6)]
    public void What_came_out_of_a_chest_is_told_later_to_who_could_not_see_it(bool isLineDead, double secondsToEnd) =>
        Walk.Late.Through(game =>
        {
            const string Told = "This came out of your chest!";
            game.AllowErrors("onnect").Tap("Shop");
            // With the reward event lost as well, the client cannot learn of the contents in the
            // usual way.
            if (isLineDead)
                game.Pair.Server.Lost.Add("reward");
            // Touch instead of Tap, since the line has to die while the chest is still on its way
            // to the screen. The server's list of unseen contents tells when that moment has come.
            game.Touch(Goods.Tag("chest_wood_1"))
                .Await(() => game.Pair.Act(turn => turn.Account.UnseenChest.Contents.Count > 0), "the chest");
            game.Pair.Server.IsLineDead = isLineDead;
            game.Wait(secondsToEnd).Pair.Server.CutConnections();
            // The order matters: the old connections are cut while the line is still dead, and
            // only then can the client come back and ask for what it missed.
            game.Pair.Server.IsLineDead = false;
            game.Pair.Server.Lost.Clear();
            game.Wait(10).See($"Chest after a cut, {secondsToEnd}");
            // Counted rather than merely found, because a message shown twice would be wrong too.
            Assert.Equal(isLineDead ? 1 : 0, Sight.Texts.Count(text => text == Told));
            // After a minute away and a new start the contents count as told.
            game.GoHome().Leave(TimeSpan.FromMinutes(1)).Wait(3);
            Assert.DoesNotContain(Told, Sight.Texts);
        });

    [Fact]
    public void The_gift_of_the_day_is_taken_once_and_comes_again_tomorrow() =>
        Walk.Middle.Through(game =>
        {
            long gems = game.Has("hard");
            game.Tap("Shop").See("Shop with a gift").Tap("Free").Wait(1).See("Gift taken").Tap("Collect");
            Assert.Equal(gems + 2, game.Has("hard"));
            Assert.Equal("ShopScreenNode", Sight.Node);
            Assert.Empty(Sight.Find("Free"));
            // The button is gone, so the request goes straight to the server, which has to refuse
            // a second gift by its own rule.
            Assert.Equal(
                "error_gift_taken",
                game.Pair.Ask(
                    RemoteEventName.buy_in_game_item,
                    new InternalPurchaseRequestDto { Key_code = "gift_daily" }
                ).Error
            );

            game.Expect("Taken today")
                .See("Shop without its gift")
                .Wait(TimeSpan.FromHours(24))
                .Tap("Free")
                .Wait(1)
                .Tap("Collect");
            // Two gems for each of two days. The refused request has not added to them.
            Assert.Equal(gems + 4, game.Has("hard"));
        });

    [Fact]
    public void A_chest_is_bought_for_gems_after_a_question_and_opens() =>
        Walk.Middle.Through(game =>
        {
            long gems = game.Has("hard");
            game.Tap("Shop")
                .Tap(Goods.Tag("chest_iron_1"))
                .See("Spend gems")
                .Tap(Spend.Translate())
                .Wait(2)
                .See("Chest bought");
            // Only the price may be missing, so the chest itself must not change the number of
            // gems.
            Assert.Equal(gems - Goods.Price("chest_iron_1"), game.Has("hard"));
        });

    [Fact]
    public void Who_asks_for_two_things_at_once_buys_the_first_and_hears_of_both() =>
        Walk.Late.Undrawn.Through(game =>
        {
            // Collects the answers as they come in, which need not be the order of the requests.
            var heard = new List<string>();
            foreach (string goods in new[] { "chest_wood_1", "chest_iron_1" })
            {
                // The goods are looked up and bought without the screen, so both requests are out
                // before Rest lets the game finish its work.
                Assert.True(game.Get<ShopStorage>().TryGetByProductId(goods, out var item));
                game.Get<ShopController>()
                    .PurchaseInternalItem(item, (_, error) => heard.Add($"{goods}: {error ?? "bought"}"), false);
            }
            game.Rest();
            // The second request is refused while the first is still being served; therefore its
            // answer is heard first.
            Assert.Equal(["chest_iron_1: error_still_buying", "chest_wood_1: bought"], heard);
        });

    [Theory]
    [InlineData("new")]
    [InlineData("late")]
    public void What_is_sold_out_for_today_says_when_there_is_more(string saved) =>
        new Walk(saved).Through(game =>
        {
            game.Act(turn =>
            {
                var chest = turn.GoodsForSale().Find(good => good.Record.StoreKey == "chest_wood_1");
                // Takes all but one of today's chests: with a limit of 5, the loop runs four
                // times. The walk then buys the last one itself.
                for (int i = 1; i < chest.LimitOfDay; i++)
                    turn.TakeToday(chest);
                turn.Refresh(RemoteEventName.premium_store);
                // Coins for that last chest, so that the walk does not depend on the purse of
                // either save.
                turn.Grant(ItemType.COIN.Of("soft", 1000));
            });
            string tag = Goods.Tag("chest_wood_1");
            game.Tap("Shop").Tap(tag).Wait(2).GoHome();
            game.Tap("Shop").Expect("Sold out today").See($"Shop without wooden chests, {saved}");
            Assert.Empty(Sight.Find(tag));
            // A full day passes in the open shop, and the price must come back without a new
            // visit.
            game.Wait(TimeSpan.FromHours(24)).Expect(tag);
            Assert.Empty(Sight.Find("Sold out today"));
        });

    [Fact]
    public void Who_loses_the_connection_while_he_buys_can_leave_the_shop() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            // Tap opens the question, while Touch confirms it without waiting for the purchase to
            // end.
            game.Tap("Shop").Tap(Goods.Tag("chest_iron_1")).Touch(Spend.Translate());
            // The cut is made only when the client says that it is buying; earlier it would hit no
            // purchase.
            game.Pair.Until(() => game.Get<ShopController>().IsPurchaseInProgress.Value, "the purchase")
                .Server.CutConnections();
            // Leaving works only if the interrupted purchase no longer holds the player in the
            // shop.
            game.Settle().GoHome();
        });

    [Theory]
    [InlineData(RemoteEventName.start_transaction)]
    [InlineData(RemoteEventName.buy_in_game_item)]
    public void An_answer_that_is_lost_closes_the_shop_for_half_a_minute_only(RemoteEventName request) =>
        Walk.Late.Undrawn.Through(game =>
        {
            var shop = game.Get<ShopController>();
            // Null means no answer at all, which leaves the client to its own time limit.
            game.Pair.Server.MadeUp[request] = null;
            // One second before the half minute is over the shop must still be closed to other
            // purchases.
            game.Tap("Shop").Touch(Goods.Tag("chest_wood_1")).Wait(29);
            Assert.True(shop.IsPurchaseInProgress.Value);
            game.Wait(2);
            bool isTold = Sight.Texts.Any(text => text.Contains("The game server does not answer"));
            // A lost answer to start_transaction is reported to the player. After buy_in_game_item
            // he may have paid already, so no error is shown.
            Assert.Equal(request == RemoteEventName.start_transaction, isTold);
            if (isTold)
                game.Tap("OK");
            // Real answers are needed again for the purchase that follows.
            game.GoHome().Pair.Server.MadeUp.Clear();

            // The balance is taken anew, because the first attempt may have cost something even
            // though its answer was lost.
            long coins = game.Has("soft");
            game.Tap("Shop").Tap(Goods.Tag("chest_wood_1")).Wait(2).GoHome();
            Assert.NotEqual(coins, game.Has("soft"));
        });

    [Fact]
    public void Nobody_waits_for_ever_for_the_merchant() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            // No purchase stands behind this popup, so no answer can close it. It has to go by
            // itself within 32 seconds.
            game.Tap("Shop").Send("ShowWaitToPurchasePopupNode").Expect("WaitToPurchasePopupView").Wait(32);
            Assert.Equal("ShopScreenNode", Sight.Node);
        });

    [Fact]
    public void Places_cost_more_each_time_and_run_out() =>
        Walk.Late.Undrawn.Through(game =>
        {
            int slots = game.Get<PlayerLimits>().CraftSlotsCount;
            game.Tap("Shop").Tap("For the town");
            // The tag changes with each place sold, from craft_slot_1 to craft_slot_2, so tapping
            // the second also proves that the shop moved on to the next price.
            for (int slot = 1; slot <= 2; slot++)
                game.Tap(Goods.Tag($"craft_slot_{slot}")).Tap(Spend.Translate()).Wait(4);
            // The last place is bought from the town. It continues the same series of prices that
            // the shop began.
            game.GoHome().Tap("benches/more").Tap(Goods.Tag("craft_slot_3")).Tap(Spend.Translate()).Wait(4);
            Assert.Equal(slots + 3, game.Get<PlayerLimits>().CraftSlotsCount);
            // After the third place the same button leads to an explanation instead of a price.
            game.Tap("benches/more").Expect("add_to_slot_popup_view.modifier_empty_description".Translate()).Tap("OK");
            game.Tap("Shop").Tap("For the town");
            Assert.Empty(Sight.Find("One more craft"));
        });

    /// <summary>
    /// The player stays in the shop throughout. At 47.9 hours the old offer is shown as ended; the
    /// remaining 0.1 hours are six minutes, and a second after the full 48 hours the new one must
    /// have taken its place.
    /// </summary>
    [Fact]
    public void The_next_offer_is_seen_when_one_ends_in_the_open_shop() =>
        Walk.Middle.Undrawn.Through(game =>
            game.Tap("Shop")
                .Expect("The smith's welcome")
                .Wait(TimeSpan.FromHours(47.9))
                .Expect("This offer has ended.")
                .Wait(TimeSpan.FromHours(0.1))
                .Wait(1)
                .Expect("The builder's cart")
        );

    [Fact]
    public void Both_kinds_of_premium_stand_side_by_side_whichever_one_is_looked_for() =>
        Walk.Middle.Through(game =>
        {
            // The category is chosen before the shop opens, as if the player had come for super
            // premium only.
            game.Get<ShopStorage>().TrySelectMainCategory(UIConst.SHOP_CATEGORY_SUPER_PREMIUM_ID);
            game.Tap("Shop").Expect("Premium").Expect("Super premium").Expect("4.99 USD");
            Assert.Empty(Sight.Find("Yours for another"));
            // 10080 minutes, which is one week. The open shop must at once offer to extend premium
            // and drop the full price of super premium.
            game.Act(turn => turn.Grant(ItemType.PREMIUM.Of("premium", 7 * 24 * 60)));
            game.Expect("Yours for another").See("Both kinds of premium");
            Assert.Empty(Sight.Find("4.99 USD")); // he may step up for less
            game.Tap("?").Expect("What it gives");
            Assert.Empty(Sight.Find("To the shop")); // where he is
        });

    [Fact]
    public void What_a_victory_or_premium_opens_is_sold_as_long_as_that_lasts() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            // Looks into the client's goods, not at the screen, so scrolling and tabs play no
            // part.
            bool IsSold(string good) => game.Get<ShopStorage>().AllItems.ContainsKey(good);
            game.Tap("Shop");
            Assert.False(IsSold("blood_1"));
            Assert.False(IsSold("super_step_up"));
            game.Act(turn => turn.WinMission(turn.Config.GetMission("camp_1_11"), []));
            // Two minutes of premium, so that its end can be reached within the walk.
            game.Act(turn => turn.Grant(ItemType.PREMIUM.Of("premium", 2)));
            Assert.True(IsSold("blood_1"));
            Assert.True(IsSold("super_step_up"));
            // One second more than the term, to be past its end. The good that came with premium
            // must then be gone.
            game.Wait(TimeSpan.FromMinutes(2)).Wait(1);
            Assert.False(IsSold("super_step_up"));
        });

    [Fact]
    public void News_of_an_event_open_some_time_after_the_player_has_come_and_one_after_the_other() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            // The event is made new again on both sides, in the account and in the local
            // preferences, before the client starts afresh.
            game.Act(turn => turn.Account.Shop.KnownEvents.Clear());
            Prefs.Set("event_promo_event_fair", 0);
            game.Pair.Restart().Play();
            // For the first half minute the town must stay free of news; two minutes later they
            // must have opened.
            game.Wait(30);
            Assert.Equal(Driver.Town, Sight.Node);
            Assert.Empty(Sight.Find("The Snow Fair"));
            game.Wait(TimeSpan.FromMinutes(2)).Wait(1).Expect("The Snow Fair");
            // Just one event is known by now, so a second has not been announced together with it.
            Assert.Single(game.Pair.Act(turn => turn.Account.Shop.KnownEvents.ToList()));
        });

    [Fact]
    public void News_wait_until_a_purchase_has_ended() =>
        Walk.Middle.Through(game =>
        {
            Prefs.Set("event_promo_event_fair", 0);
            game.Get<MailStorage>().Mails.ForEach(letter => letter.MarkViewed());
            int slots = game.Get<PlayerLimits>().CraftSlotsCount;
            // The purchase is stopped at its question, which is the moment when the news must hold
            // back.
            game.Send(AddSlotPopupView.OpenMessage).Tap("Buy").See("Question alone");
            Assert.Empty(Sight.Find("The Snow Fair"));
            // Three seconds after the confirmation the purchase is over, and the waiting news may
            // open.
            game.Tap(Spend.Translate()).Wait(3).Expect("The Snow Fair");
            Assert.Equal(slots + 1, game.Get<PlayerLimits>().CraftSlotsCount);
        });

    [Fact]
    public void Every_plus_leads_to_where_its_currency_is_sold() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            // The walk does not go home between the two, so the second plus is tapped inside the
            // shop and has to change the tab.
            foreach (var (currency, tab) in new[] { ("gem", "rubies"), ("bread", "currency") })
            {
                game.Tap("CurrencyScreenView/" + currency);
                Assert.Equal("ShopScreenNode", Sight.Node);
                Assert.Equal(tab, game.Get<ShopStorage>().SelectedMainCategory.Id);
            }
        });

    [Fact]
    public void A_boost_is_bought_where_the_building_offers_it() =>
        Walk.Middle.Through(game =>
        {
            // The object stays the same for the whole walk; its Speed is read again once the boost
            // is active, so the old number is kept apart.
            var store = game.Get<PlayerHouses>().Sawmill.ExtractedResource;
            int speed = store.Speed;
            game.Tap("Sawmill")
                .Expect($"+{speed}/h")
                .Tap("BoostButton")
                .See("Boosts of a building")
                .Tap(Goods.Tag("saw_boost"))
                .Tap(Spend.Translate());
            // Shown a few seconds after the purchase, this fits a boost that lasts eight hours.
            game.Wait(2).Tap("Collect").Expect("7h 59m").See("Boosted building");
            Assert.True(store.Speed > speed);
            game.Expect($"+{store.Speed}/h");
        });

    [Fact]
    public void Nothing_is_sold_shortly_before_a_maintenance() =>
        Walk.Middle.Undrawn.Through(game =>
        {
            long gems = game.Has("hard");
            // Puts the maintenance 200 seconds ahead of the server's clock, in the Unix seconds
            // that the client's connection data uses. That is close enough for the shop to refuse
            // sales.
            game.Get<HostController>().CurrentConnectData.Realm.TechnicalWorkStartTime =
                (int)game.Pair.Server.Time.Now.ToUnixTimeSeconds() + 200;
            game.Tap("Shop").Tap(Goods.Tag("chest_iron_1"));
            Assert.Contains(Sight.Texts, text => text.StartsWith("The shop is closed"));
            game.Tap("OK");
            // The notice replaces the question about gems, so nothing was spent, and closing it
            // leaves the player in the shop.
            Assert.Equal(gems, game.Has("hard"));
            Assert.Equal("ShopScreenNode", Sight.Node);
        });
}
