namespace Korvo.Tests.Shop;

using System.Text;
using Korvo.Const;
using Korvo.Game.InGameEvents;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Payment;
using Korvo.Remote;
using Korvo.UI;

/// <summary>
/// Purchases for real money, in a browser that the test controls over HTTP. In spite of any failure, a paid purchase
/// must arrive exactly once, and an unpaid one never.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class PaymentSessionTests : IDisposable
{
    const int GemPack = 400 + 40; // What ChooseGems selects, with its bonus.
    const int OfferGems = 120; // BeginOffer selects an offer with gems and premium.
    const string StorePage = "http://127.0.0.1:9095/store";
    const string NoPageMessage =
        "The purchase didn't go through. The payment page didn't open. Is there a browser on this computer?";

    readonly FakeBrowser _browser = new();
    readonly ClientServerPair _pair;
    readonly Driver _game;
    string _visit;

    public PaymentSessionTests()
    {
        _pair = new ClientServerPair(new InProcessServer(content: BuiltContent.Game));
        SavedGame.Get("middle").Load(_pair);
        _game = new Driver(_pair.StartGame()).WaitForIdle();
    }

    public void Dispose()
    {
        EventRecorder.File = null;
        _pair.Dispose();
        _browser.Dispose();
    }

    long Gems => _pair.GetService<PlayerCurrencies>().RubyCount;

    static TimeSpan Seconds(double count) => TimeSpan.FromSeconds(count);

    OfferStorePurchaseItem Offer => _pair.GetService<ShopStorage>().Offers.First(offer => !offer.IsDoubleOfferItem);

    /// <summary>Opens the last page of the game, and follows its redirects.</summary>
    string Open(string address = null)
    {
        var reply = _pair.Server.Game.HandleRequest(
            new("GET", new(address ?? _browser.OpenedUrls[^1]), null) { SessionSecret = _visit }
        );
        _visit = reply.SessionSecret ?? _visit;
        return reply.Location != null
            ? Open("http://127.0.0.1:9095" + reply.Location)
            : Encoding.UTF8.GetString(reply.Body);
    }

    string Send(string address, string form)
    {
        var reply = _pair.Server.Game.HandleRequest(
            new("POST", new(address), Encoding.UTF8.GetBytes(form)) { SessionSecret = _visit }
        );
        return reply.Location ?? Encoding.UTF8.GetString(reply.Body);
    }

    string Press(string button, string address = null) =>
        Send(
            "http://127.0.0.1:9095/web-shop/pay",
            $"order={(address ?? _browser.OpenedUrls[^1]).Split("order=")[1]}&do={button}"
        );

    void CheckConsistency(params string[] expected)
    {
        ConsistencyCheck.Check(_pair);
        PlaySession.ThrowOnLoggedErrors(_pair, expected);
    }

    /// <summary>Selects a pack of gems, up to the page where the player pays for it.</summary>
    string ChooseGems()
    {
        _game.Tap("Shop").Tap("Gems").Tap("4.99 USD");
        Assert.Equal("ShopScreenNode", Screen.CurrentNode);
        Assert.Contains("No real money", Open());
        return "http://127.0.0.1:9095" + Send(StorePage, "product=gems_2");
    }

    [Fact]
    public void Gems_can_be_bought_on_the_store_page()
    {
        long gems = Gems;
        string page = ChooseGems();
        Assert.Contains("$4.99", Open(page));
        Assert.Contains("Thank you", Press("pay", page));
        Assert.Contains("Thank you", Press("pay", page)); // Clicked twice, but paid only once.
        _game.Wait(Seconds(2)).CheckScreen("Gems bought").Tap("Collect");
        Assert.Equal(gems + GemPack, Gems);
        CheckConsistency();
    }

    /// <summary>Restarts the game shortly before the next gem days end.</summary>
    void RestartInGemDays(TimeSpan timeLeft)
    {
        var gemDays = _pair.RunTurn(turn => turn.Content.Tables.Shop.Events.Find(item => item.MoreGems > 0));
        long now = _pair.Server.Time.Now.ToUnixTimeSeconds();
        long nextPeriod = (now / gemDays.Every + 1) * gemDays.Every;
        long end = nextPeriod + gemDays.Begins + gemDays.Lasts;
        _pair.Server.Time.Advance(Seconds(end - now) - timeLeft);
        RestartGame();
    }

    [Fact]
    public void On_gem_days_shop_page_and_receipt_show_the_increased_amount()
    {
        const int Increased = GemPack + GemPack / 4;
        var timeLeft = TimeSpan.FromMinutes(10);
        RestartInGemDays(timeLeft);
        _pair.GetService<InGameEventsStorage>().AllInGameEvents.Find(item => item.EventId == "event_gems").ShowPromo();
        _game
            .WaitForIdle()
            .ExpectVisible("Buy gems now and get a quarter more.")
            .CheckScreen("Gem days")
            .Tap("To the shop")
            .WaitForIdle();
        _game.ExpectVisible($"{Increased}").CheckScreen("Gems on gem days").GoBack();

        string paymentPage = ChooseGems();
        Assert.Contains($"{Increased}", Open(StorePage));
        Assert.Contains($"{Increased}", Open(paymentPage));

        // The promised amount is still valid, although the gem days end before the payment.
        long gems = Gems;
        _game.Wait(timeLeft).ExpectVisible($"{GemPack}");
        Press("pay", paymentPage);
        _game.Wait(Seconds(2)).ExpectVisible($"{Increased}").Tap("Collect");
        Assert.Equal(gems + Increased, Gems);
    }

    /// <summary>The server reports the gems twice, because it does not know whether the player has seen them.</summary>
    [Fact]
    public void Bought_gems_are_shown_only_once_despite_a_lost_connection()
    {
        Press("pay", ChooseGems());
        _game.Wait(Seconds(2)).ExpectVisible("Collect");
        _pair.Server.DropConnections();
        _game.WaitForRecovery().Tap("Collect").Wait(Seconds(3));
        Assert.Equal(Driver.TownNode, Screen.CurrentNode);
    }

    [Fact]
    public void The_shop_shows_a_message_if_no_payment_page_opens_for_a_minute()
    {
        _game.Tap("Shop").Tap("1.99 USD").Wait(Seconds(62));
        _game.ExpectVisible(NoPageMessage).Tap("OK");
        Assert.Equal("ShopScreenNode", Screen.CurrentNode);
        CheckConsistency("Error on product purchase");
    }

    /// <summary>In the last minutes before maintenance, the player can visit the shop, but not buy anything.</summary>
    [Fact]
    public void The_waiting_popup_closes_if_maintenance_is_about_to_start()
    {
        TapPriceShortlyBeforeMaintenance();
        Assert.Contains(Screen.Texts, text => text.Contains("The shop is closed"));

        _game.Tap("OK");
        Assert.Equal("ShopScreenNode", Screen.CurrentNode);
        Assert.False(DialogWindow.IsAnyShowed);
        Assert.Empty(_browser.OpenedUrls);
    }

    /// <summary>Each purchase begins when its waiting popup becomes visible.</summary>
    [Fact]
    public void A_purchase_refused_before_maintenance_does_not_begin_with_the_next_popup()
    {
        TapPriceShortlyBeforeMaintenance();
        _game.Tap("OK");

        // There is no other purchase now, so the test itself reports the next popup.
        _pair.GetService<UIMessenger>().RaiseEvent(new UIMessage(UIEvents.UIEventsName.WAIT_TO_PURCHASE_POPUP_SHOWED));
        _game.Wait(Seconds(3));
        Assert.Equal("ShopScreenNode", Screen.CurrentNode);
        Assert.False(DialogWindow.IsAnyShowed);
        Assert.Empty(_browser.OpenedUrls);
    }

    /// <summary>The purchases end while the popup that waits for the payment page is opening.</summary>
    void TapPriceShortlyBeforeMaintenance()
    {
        _game.Tap("Shop").TapWithoutWaiting("1.99 USD");
        _pair.WaitUntil(() => Screen.CurrentNode == "WaitToPurchasePopupNode", "the waiting popup");

        // There are no purchases in the last five minutes.
        _pair.GetService<HostController>().CurrentConnectData.Realm.TechnicalWorkStartTime =
            (int)_pair.Server.Time.Now.ToUnixTimeSeconds() + 5 * 60;
        _game.Wait(Seconds(3));
    }

    void BeginOffer() => _game.Tap("OfferShortcut").Tap("1.99 USD").Wait(Seconds(2));

    /// <summary>Starts the client again, and also the server if it was down.</summary>
    void RestartGame()
    {
        _pair.Server.IsDown = false;
        _pair.RestartClient().StartGame();
        _game.WaitForIdle();
    }

    void CollectAll()
    {
        _game.Wait(Seconds(2));
        while (Screen.CurrentNode != Driver.TownNode)
            if (Screen.CurrentNode == "RewardPopupNode")
                _game.Tap("Collect").Wait(Seconds(2));
            else
                _game.GoBack().Wait(Seconds(1));
    }

    [Fact]
    public void An_offer_paid_on_its_page_is_delivered_once_and_disappears()
    {
        long gems = Gems;
        BeginOffer();
        Assert.Contains("No real money", Open());
        Assert.Contains("Thank you", Press("pay"));
        Press("pay"); // Clicked twice, but paid only once.
        _game.Wait(Seconds(2));
        Assert.IsType<OfferPurchaseRewardData>(_pair.GetService<RewardModel>().CurrentReward);
        CollectAll();

        Assert.Equal(gems + OfferGems, Gems);
        Assert.True(_pair.GetService<PlayerAccountInfo>().IsPremium.Value);
        Assert.Empty(Screen.FindObjects("OfferShortcut"));
        Assert.False(_pair.GetService<PaymentTransactionStorage>().IsHasProcessingPayment());
        CheckConsistency();
    }

    [Fact]
    public void No_window_blocks_the_town_while_the_payment_page_is_open()
    {
        BeginOffer();
        Open();
        Assert.Equal(Driver.TownNode, Screen.CurrentNode);
    }

    [Fact]
    public void The_popup_of_the_next_offer_stays_open_when_the_previous_offer_is_paid()
    {
        // Orders the offer in its last minute, and leaves the payment page open until the next offer has begun.
        var ordered = Offer;
        _game.Wait(Seconds(ordered.TimeLeft - 60)).WaitForIdle();
        BeginOffer();
        Open();
        _game.Wait(TimeSpan.FromMinutes(12)).WaitForIdle();
        Assert.NotEqual(ordered.SKU, Offer.SKU);

        _game.Tap("OfferShortcut");
        Press("pay");
        _game.Wait(Seconds(2));
        _game.Tap("Collect").Wait(Seconds(2));
        Assert.Equal("OfferPopupNode", Screen.CurrentNode);
    }

    [Fact]
    public void The_popup_closes_if_its_offer_has_ended_when_the_clock_is_corrected()
    {
        _game.Wait(Seconds(Offer.TimeLeft - 60)).WaitForIdle();
        _game.Tap("OfferShortcut");
        _pair.Server.Time.Advance(Seconds(60)); // The computer has slept, so the countdown still runs.
        _pair.GetService<UIMessenger>().Raise(GameEvents.SERVER_TIME_UPDATED);
        _game.Wait(Seconds(3));
        Assert.Equal(Driver.TownNode, Screen.CurrentNode);
    }

    [Fact]
    public void A_payment_is_reported_to_analytics_once()
    {
        string events = Path.GetTempFileName();
        EventRecorder.File = events; // Dispose resets it.
        BeginOffer();
        Press("pay");
        Press("pay");
        CollectAll();

        Assert.Single(File.ReadLines(events), line => line.Contains("analytics: payment") && line.Contains("1.99"));
    }

    [Fact]
    public void A_test_command_pays_for_an_order_without_its_page()
    {
        long gems = Gems;
        BeginOffer();
        _pair.SendRequest(RemoteEventName.chat, new SendChatMessageData { Message = "!adm charge" });
        CollectAll();
        Assert.Equal(gems + OfferGems, Gems);
        CheckConsistency();
    }

    [Theory]
    [InlineData("cancelled"), InlineData("closed"), InlineData("never opened")]
    public void An_unpaid_order_delivers_nothing_and_can_be_repeated(string pageState)
    {
        long gems = Gems;
        BeginOffer();
        string first = _browser.OpenedUrls[^1];
        switch (pageState)
        {
            case "cancelled":
                Open();
                Press("cancel");
                _game.Wait(Seconds(8));
                break;
            case "closed":
                Open();
                Send("http://127.0.0.1:9095/web-shop/left", $"order={first.Split("order=")[1]}");
                _game.Wait(Seconds(8));
                break;
            case "never opened":
                _game.Wait(Seconds(62)).ExpectVisible(NoPageMessage).Tap("OK"); // The order ends after a minute.
                break;
        }
        Assert.Equal(gems, Gems);
        Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        Assert.False(_pair.GetService<PaymentTransactionStorage>().IsHasProcessingPayment());
        Assert.Contains("Nothing was paid", Press("pay", first));

        BeginOffer();
        Press("pay");
        CollectAll();
        Assert.Equal(gems + OfferGems, Gems);
        CheckConsistency("Error on product purchase"); // The only error that the game may have logged.
    }

    [Fact]
    public void A_payment_that_fails_during_another_purchase_is_reported_and_does_not_end_it()
    {
        BeginOffer();
        _game.Wait(Seconds(50)); // The order ends after a minute, because its page never opens.

        _pair.Server.FakeReplies[RemoteEventName.buy_in_game_item] = null;
        var results = new List<string>();
        _pair.GetService<ShopStorage>().TryGetByProductId("chest_wood_1", out var chest);
        _pair
            .GetService<ShopController>()
            .PurchaseInternalItem(chest, (_, error) => results.Add(error), isNeedShowPopupOnSuccess: false);

        _game.Wait(Seconds(12)).ExpectVisible(NoPageMessage).Tap("OK");
        Assert.Empty(results);
        _game.Wait(Seconds(20));
        Assert.Equal([""], results); // Without a reply, the player can continue after half a minute.
    }

    /// <summary>The server delivers the goods before the client's next question about the payment.</summary>
    [Fact]
    public void A_late_payment_is_not_reported_for_the_next_purchase()
    {
        BeginOffer();
        Press("pay");
        var journal = _pair.GetService<PaymentTransactionStorage>();
        _pair.WaitUntil(() => !journal.IsHasProcessingPayment(), "the delivery");

        var results = new List<string>();
        _pair.GetService<ShopStorage>().TryGetByProductId("gems_2", out var gems);
        _pair
            .GetService<ShopController>()
            .PurchaseExternalItem((ExternalStorePurchaseItem)gems, (_, error) => results.Add(error));
        _game.Wait(Seconds(3));
        Assert.Equal([""], results); // The player need not wait, but has not paid yet.
    }

    [Fact]
    public void A_payment_cancelled_after_a_restart_is_removed_from_the_journal()
    {
        BeginOffer();
        string payment = _pair.RunTurn(turn => turn.Account.Payments[^1].Id);
        Open();
        RestartGame();
        Assert.True(_pair.GetService<PaymentTransactionStorage>().IsKnown(payment));
        Press("cancel");
        _game.Wait(Seconds(2));
        Assert.False(_pair.GetService<PaymentTransactionStorage>().IsKnown(payment));
        CheckConsistency();
    }

    /// <summary>
    /// The last step before the client or the server is killed: the price was tapped, the payment page has opened, or
    /// the player has paid there.
    /// </summary>
    [Theory]
    [InlineData("tapped", false), InlineData("page", false), InlineData("paid", false)]
    [InlineData("tapped", true), InlineData("page", true), InlineData("paid", true)]
    public void A_paid_offer_is_delivered_once_even_if_client_or_server_restarts(string lastStep, bool isServerKilled)
    {
        long gems = Gems;
        if (lastStep == "tapped")
            _game.Tap("OfferShortcut").TapWithoutWaiting("1.99 USD");
        else
            BeginOffer();
        bool isPaid = lastStep == "paid";
        if (isPaid)
            Press("pay");

        if (isServerKilled)
            _pair.Server.IsDown = true;
        RestartGame();
        CollectAll();
        Assert.Equal(isPaid ? gems + OfferGems : gems, Gems);
        Assert.Equal(Driver.TownNode, Screen.CurrentNode);

        // A payment page that is already open still works.
        if (lastStep == "page")
        {
            Press("pay");
            isPaid = true;
            CollectAll();
            Assert.Equal(gems + OfferGems, Gems);
        }

        // Another restart delivers nothing twice.
        RestartGame();
        CollectAll();
        Assert.Equal(isPaid ? gems + OfferGems : gems, Gems);
        ConsistencyCheck.Check(_pair);
    }
}
