/*
 * Plays shop purchases from the tap to the changed balance, with both client and server in the
 * test's hands. A PlaySession loads a saved game and passes a Driver to the test, which taps and
 * waits like a player, while game.Pair reaches the server to change the account, lose replies or
 * cut connections. Prices in the game's own money are looked up through ShopPrices rather than
 * written out. Sessions that call CheckScreen keep their window, the others use WithoutWindow.
 * Screen and Prefs are static, so the tests share one xUnit collection and run one after another.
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

/// <summary>Sessions in which the player buys things with the game's own money.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class ShopSessionTests
{
    /// <summary>
    /// A translation key, not a label. Tests call Translate on it to get the text of the button
    /// that confirms spending gems.
    /// </summary>
    const string Spend = "use_ruby_popup_view.spend";

    /// <summary>
    /// In the first two cases the line is dead for 0.2 or 20 seconds before the cut, so the player
    /// misses the contents. In the third it works for six seconds, the contents are seen in time,
    /// and no later news may appear.
    /// </summary>
    [Theory, InlineData(true, 0.2), InlineData(true, 20), InlineData(false, 6)]
    public void Chest_contents_missed_by_a_lost_connection_are_shown_later(bool isLineDead, double secondsToEnd) =>
        PlaySession.Late.Run(game =>
        {
            const string ChestNews = "This came out of your chest!";
            // The fragment is part of both "Connect" and "connect", so the case of the first
            // letter does not matter.
            game.AllowErrors("onnect").Tap("Shop");
            if (isLineDead)
                game.Pair.Server.DroppedEvents.Add("reward");
            // This tap must not wait, because the line has to fail after the server has given out
            // the chest and before the client shows it. The server's account is asked again and
            // again until it lists the contents as unseen.
            game.TapWithoutWaiting(ShopPrices.GetPriceText("chest_wood_1"))
                .WaitUntil(() => game.Pair.RunTurn(turn => turn.Account.UnseenChest.Contents.Count > 0), "the chest");
            game.Pair.Server.IsConnectionDead = isLineDead;
            game.Wait(secondsToEnd).Pair.Server.DropConnections();
            // The line comes back only after the connections were dropped. Both faults must be
            // gone before the ten seconds below, in which the client reconnects and may show the
            // news.
            game.Pair.Server.IsConnectionDead = false;
            game.Pair.Server.DroppedEvents.Clear();
            game.Wait(10).CheckScreen($"Chest after a cut, {secondsToEnd}");
            Assert.Equal(isLineDead ? 1 : 0, Screen.Texts.Count(text => text == ChestNews));
            // Another start, a minute later, proves that the news is not repeated once it was
            // shown.
            game.ReturnToTown().RestartAfter(TimeSpan.FromMinutes(1)).Wait(3);
            Assert.DoesNotContain(ChestNews, Screen.Texts);
        });

    [Fact]
    public void The_daily_gift_can_be_taken_once_a_day() =>
        PlaySession.Middle.Run(game =>
        {
            const int GemsOfGift = 2;
            long gems = game.GetCurrencyAmount("hard");
            game.Tap("Shop")
                .CheckScreen("Shop with a gift")
                .Tap("Free")
                .Wait(1)
                .CheckScreen("Gift taken")
                .Tap("Collect");
            Assert.Equal(gems + GemsOfGift, game.GetCurrencyAmount("hard"));
            Assert.Equal("ShopScreenNode", Screen.CurrentNode);
            Assert.Empty(Screen.FindObjects("Free"));

            // The server also refuses a second gift.
            Assert.Equal(
                "error_gift_taken",
                game.Pair.SendRequest(
                    RemoteEventName.buy_in_game_item,
                    new InternalPurchaseRequestDto { Key_code = "gift_daily" }
                ).Error
            );

            game.ExpectVisible("Next gift in")
                .CheckScreen("Shop without its gift")
                .Wait(TimeSpan.FromHours(24))
                .Tap("Free")
                .Wait(1)
                .Tap("Collect");
            // Two gifts of two gems make four more than at the start, so the refused request in
            // between has added nothing.
            Assert.Equal(gems + 2 * GemsOfGift, game.GetCurrencyAmount("hard"));
        });

    [Fact]
    public void Buying_a_chest_for_gems_needs_confirmation_and_opens_it() =>
        PlaySession.Middle.Run(game =>
        {
            long gems = game.GetCurrencyAmount("hard");
            game.Tap("Shop")
                .Tap(ShopPrices.GetPriceText("chest_iron_1"))
                .CheckScreen("Spend gems")
                .Tap(Spend.Translate())
                .Wait(2)
                .CheckScreen("Chest bought");
            // The balance falls by exactly the price, so nothing that comes out of the chest may
            // count as gems here.
            Assert.Equal(gems - ShopPrices.GetPrice("chest_iron_1"), game.GetCurrencyAmount("hard"));
        });

    [Fact]
    public void Of_two_simultaneous_purchases_only_the_first_succeeds() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            // Filled by the callbacks, hence in the order in which the purchases end, not in the
            // order in which they were requested.
            var results = new List<string>();
            foreach (string goods in new[] { "chest_wood_1", "chest_iron_1" })
            {
                Assert.True(game.GetService<ShopStorage>().TryGetByProductId(goods, out var item));
                // Calling the controller directly skips the buttons, so the second request is made
                // while the first is still open. A null error means that the purchase succeeded.
                game.GetService<ShopController>()
                    .PurchaseInternalItem(item, (_, error) => results.Add($"{goods}: {error ?? "bought"}"), false);
            }
            game.WaitForIdle();
            // The refusal stands first although the iron chest was asked for second: it needs no
            // finished purchase, while the wooden chest has yet to be delivered.
            Assert.Equal(["chest_iron_1: error_still_buying", "chest_wood_1: bought"], results);
        });

    [Theory]
    [InlineData("new")]
    [InlineData("late")]
    public void An_item_sold_out_for_today_returns_the_next_day(string saved) =>
        new PlaySession(saved).Run(game =>
        {
            // Only one chest is left for today.
            game.RunTurn(turn =>
            {
                var chest = turn.GetGoodsForSale().Find(good => good.Record.StoreKey == "chest_wood_1");
                // Counting from 1 records one purchase fewer than the limit. With a limit of 3,
                // the loop runs for 1 and 2 and leaves one chest to buy.
                for (int i = 1; i < chest.LimitOfDay; i++)
                    turn.RecordDailyPurchase(chest);
                turn.Refresh(RemoteEventName.premium_store);
                // The coins make the purchase affordable in either save, whatever the player owns
                // there.
                turn.Grant(ItemType.COIN.Of("soft", 1000));
            });

            // The price serves as the name of the button. It is read once, since the same text
            // must be found, then missing, then found again.
            string tag = ShopPrices.GetPriceText("chest_wood_1");
            game.Tap("Shop").Tap(tag).Wait(2).ReturnToTown();
            game.Tap("Shop").ExpectVisible("Sold out, back in").CheckScreen($"Shop without wooden chests, {saved}");
            Assert.Empty(Screen.FindObjects(tag));

            // The shop stays open during the 24 hours, so the offer has to renew itself without
            // being entered again.
            game.Wait(TimeSpan.FromHours(24)).ExpectVisible(tag);
            Assert.Empty(Screen.FindObjects("Sold out, back in"));
        });

    [Fact]
    public void After_losing_the_connection_during_a_purchase_the_shop_can_be_left() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // The first tap opens the question about the gems. The second does not wait, so that
            // the purchase is still running when the connection is cut.
            game.Tap("Shop").Tap(ShopPrices.GetPriceText("chest_iron_1")).TapWithoutWaiting(Spend.Translate());
            // Cutting before the controller reports a purchase would test an idle shop instead.
            game.Pair.WaitUntil(() => game.GetService<ShopController>().IsPurchaseInProgress.Value, "the purchase")
                .Server.DropConnections();
            game.WaitForRecovery().ReturnToTown();
        });

    [Theory]
    [InlineData(RemoteEventName.start_transaction)]
    [InlineData(RemoteEventName.buy_in_game_item)]
    public void A_lost_reply_blocks_the_shop_for_only_half_a_minute(RemoteEventName request) =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            var shop = game.GetService<ShopController>();
            // A null entry stands for a reply that never arrives, so the client has to give up by
            // itself.
            game.Pair.Server.FakeReplies[request] = null;
            // The shop is checked on both sides of the limit: still blocked at 29 seconds, free
            // again two seconds later.
            game.Tap("Shop").TapWithoutWaiting(ShopPrices.GetPriceText("chest_wood_1")).Wait(29);
            Assert.True(shop.IsPurchaseInProgress.Value);

            // If the second of the two replies is lost, the player may already have paid, and sees no error.
            game.Wait(2);
            bool isErrorShown = Screen.Texts.Any(text => text.Contains("The game server isn't answering"));
            Assert.Equal(request == RemoteEventName.start_transaction, isErrorShown);
            if (isErrorShown)
                game.Tap("OK");
            // The faked reply is removed first, or the purchase below would hang in the same way.
            game.ReturnToTown().Pair.Server.FakeReplies.Clear();

            // Read after the failed attempt, so that coins it may have cost do not pass for a
            // successful second purchase.
            long coins = game.GetCurrencyAmount("soft");
            game.Tap("Shop").Tap(ShopPrices.GetPriceText("chest_wood_1")).Wait(2).ReturnToTown();
            Assert.NotEqual(coins, game.GetCurrencyAmount("soft"));
        });

    [Fact]
    public void The_waiting_popup_of_a_purchase_times_out() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // The message opens the waiting popup without any purchase behind it, so only its own
            // timeout can close it. 32 seconds are enough for that, and the player is back in the
            // shop.
            game.Tap("Shop")
                .SendUiMessage("ShowWaitToPurchasePopupNode")
                .ExpectVisible("WaitToPurchasePopupView")
                .Wait(32);
            Assert.Equal("ShopScreenNode", Screen.CurrentNode);
        });

    [Fact]
    public void Craft_slots_cost_more_each_time_and_are_limited() =>
        PlaySession.Late.WithoutWindow.Run(game =>
        {
            int slots = game.GetService<PlayerLimits>().CraftSlotsCount;
            game.Tap("Shop").Tap("For the town");
            // Each slot is a separate good with its own price, so the button for the second,
            // craft_slot_2, has to show a new text after the first was bought.
            for (int slot = 1; slot <= 2; slot++)
                game.Tap(ShopPrices.GetPriceText($"craft_slot_{slot}")).Tap(Spend.Translate()).Wait(4);
            // The third slot is bought at the benches instead of in the shop, which shows that
            // both places count the same purchases.
            game.ReturnToTown()
                .Tap("benches/more")
                .Tap(ShopPrices.GetPriceText("craft_slot_3"))
                .Tap(Spend.Translate())
                .Wait(4);
            Assert.Equal(slots + 3, game.GetService<PlayerLimits>().CraftSlotsCount);
            // Three slots are the limit: the benches now explain that there are no more, and the
            // shop no longer lists the good.
            game.Tap("benches/more")
                .ExpectVisible("add_to_slot_popup_view.modifier_empty_description".Translate())
                .Tap("OK");
            game.Tap("Shop").Tap("For the town");
            Assert.Empty(Screen.FindObjects("One more craft"));
        });

    /// <summary>
    /// The shop is never left, so the change must reach an open screen. After 47.9 hours the first
    /// offer is already marked as ended; six more minutes complete 48 hours, and one second later
    /// the next offer has to be there.
    /// </summary>
    [Fact]
    public void The_next_offer_is_seen_when_one_ends_in_the_open_shop() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
            game.Tap("Shop")
                .ExpectVisible("The smith's welcome")
                .Wait(TimeSpan.FromHours(47.9))
                .ExpectVisible("This offer has ended.")
                .Wait(TimeSpan.FromHours(0.1))
                .Wait(1)
                .ExpectVisible("The builder's cart")
        );

    [Fact]
    public void Premium_and_super_premium_are_always_shown_side_by_side() =>
        PlaySession.Middle.Run(game =>
        {
            // Selecting the super premium category before the shop opens must not hide ordinary
            // premium.
            game.GetService<ShopStorage>().TrySelectMainCategory(UIConst.SHOP_CATEGORY_SUPER_PREMIUM_ID);
            game.Tap("Shop").ExpectVisible("Premium").ExpectVisible("Super premium").ExpectVisible("4.99 USD");
            Assert.Empty(Screen.FindObjects("Yours for another"));
            // A week of premium, in minutes. It is granted while the shop is open, so the goods
            // have to change on the visible screen.
            game.RunTurn(turn => turn.Grant(ItemType.PREMIUM.Of("premium", 7 * 24 * 60)));
            game.ExpectVisible("Yours for another").CheckScreen("Both kinds of premium");
            Assert.Empty(Screen.FindObjects("4.99 USD")); // the upgrade costs less
            game.Tap("?").ExpectVisible("What you get");
            Assert.Empty(Screen.FindObjects("To the shop")); // the player is already in the shop
        });

    [Fact]
    public void Items_unlocked_by_a_victory_or_premium_are_sold_while_unlocked() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // Asks the client's list of goods rather than the screen, so it does not matter which
            // tab is open.
            bool IsSold(string good) => game.GetService<ShopStorage>().AllItems.ContainsKey(good);
            game.Tap("Shop");
            Assert.False(IsSold("blood_1"));
            Assert.False(IsSold("super_step_up"));
            game.RunTurn(turn => turn.GrantMissionVictory(turn.Config.GetMission("camp_1_11"), []));
            // The term is two minutes, short enough to see below that the upgrade vanishes when
            // premium runs out.
            game.RunTurn(turn => turn.Grant(ItemType.PREMIUM.Of("premium", 2)));
            Assert.True(IsSold("blood_1"));
            Assert.True(IsSold("super_step_up"));
            // The extra second moves the clock past the exact end of the term.
            game.Wait(TimeSpan.FromMinutes(2)).Wait(1);
            Assert.False(IsSold("super_step_up"));
        });

    [Fact]
    public void Event_news_open_one_by_one_some_time_after_sign_in() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            // Both records of the event are reset, the server's and the local one, and the client
            // is restarted afterwards so that it begins with them.
            game.RunTurn(turn => turn.Account.Shop.KnownEvents.Clear());
            Prefs.Set("event_promo_event_fair", 0);
            game.Pair.RestartClient().StartGame();
            // Half a minute after the start the player must still be undisturbed in the town. The
            // news may open only during the two minutes that follow.
            game.Wait(30);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            Assert.Empty(Screen.FindObjects("The Snow Fair"));
            game.Wait(TimeSpan.FromMinutes(2)).Wait(1).ExpectVisible("The Snow Fair");
            // One known event means that no second one was announced in the same time. The list is
            // copied inside the turn, and the check works on that copy.
            Assert.Single(game.Pair.RunTurn(turn => turn.Account.Shop.KnownEvents.ToList()));
        });

    [Fact]
    public void Event_news_wait_until_a_purchase_has_ended() =>
        PlaySession.Middle.Run(game =>
        {
            Prefs.Set("event_promo_event_fair", 0);
            game.GetService<MailStorage>().Mails.ForEach(letter => letter.MarkViewed());
            int slots = game.GetService<PlayerLimits>().CraftSlotsCount;
            // The question about the gems must stand alone, although the news is already due.
            game.SendUiMessage(AddSlotPopupView.OpenMessage).Tap("Buy").CheckScreen("Question alone");
            Assert.Empty(Screen.FindObjects("The Snow Fair"));
            // Confirming ends the purchase, and within three seconds the news that was held back
            // appears.
            game.Tap(Spend.Translate()).Wait(3).ExpectVisible("The Snow Fair");
            Assert.Equal(slots + 1, game.GetService<PlayerLimits>().CraftSlotsCount);
        });

    [Fact]
    public void Every_plus_button_opens_the_shop_tab_of_its_currency() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            foreach (var (currency, tab) in new[] { ("gem", "rubies"), ("bread", "currency") })
            {
                // The second round starts in the shop that the first one opened, so it also proves
                // that the plus button switches tabs there.
                game.Tap("CurrencyScreenView/" + currency);
                Assert.Equal("ShopScreenNode", Screen.CurrentNode);
                Assert.Equal(tab, game.GetService<ShopStorage>().SelectedMainCategory.Id);
            }
        });

    [Fact]
    public void A_boost_can_be_bought_on_the_building_screen() =>
        PlaySession.Middle.Run(game =>
        {
            // The resource object is kept and read again later, while the speed is copied now for
            // the comparison after the boost.
            var store = game.GetService<PlayerHouses>().Sawmill.ExtractedResource;
            int speed = store.Speed;
            game.Tap("Sawmill")
                .ExpectVisible($"+{speed}/h")
                .Tap("BoostButton")
                .CheckScreen("Boosts of a building")
                .Tap(ShopPrices.GetPriceText("saw_boost"))
                .Tap(Spend.Translate());
            // The remaining time fits a boost of eight hours of which a few seconds have gone.
            game.Wait(2).Tap("Collect").ExpectVisible("7h 59m").CheckScreen("Boosted building");
            Assert.True(store.Speed > speed);
            game.ExpectVisible($"+{store.Speed}/h");
        });

    [Fact]
    public void Nothing_is_sold_shortly_before_a_maintenance() =>
        PlaySession.Middle.WithoutWindow.Run(game =>
        {
            long gems = game.GetCurrencyAmount("hard");
            // The start is set on the client's connection data and counted from the server's
            // clock, which sessions move forward. 200 seconds are well within the 300 before a
            // maintenance.
            game.GetService<HostController>().CurrentConnectData.Realm.TechnicalWorkStartTime =
                (int)game.Pair.Server.Time.Now.ToUnixTimeSeconds() + 200; // Sales stop five minutes before.
            // This tap brings up the notice instead of the question about gems, so there is
            // nothing to confirm and the balance stays the same.
            game.Tap("Shop").Tap(ShopPrices.GetPriceText("chest_iron_1"));
            Assert.Contains(Screen.Texts, text => text.StartsWith("The shop is closed"));
            game.Tap("OK");
            Assert.Equal(gems, game.GetCurrencyAmount("hard"));
            Assert.Equal("ShopScreenNode", Screen.CurrentNode);
        });
}
