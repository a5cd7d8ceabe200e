/*
 * Runs the client's payment managers against in-memory stores, while a client and server in the
 * same process handle the transactions, tokens and deliveries. A test builds a manager over a fake
 * store, and RecordEvents turns the manager's events into short texts in one shared list, whose
 * order and content the test compares. The fakes answer inside the call, but requests to the
 * server need Step or Wait before their effect can be checked. Gems are counted on the server and
 * open payments in the client's journal, so a test can tell a reported purchase from a delivered
 * one. The last tests leave the managers out and check the journal, the price calculations and the
 * ShopController directly.
 */
namespace Korvo.Tests.Shop;

using System.Globalization;
using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.LocalServer;
using Korvo.Net;
using Korvo.Payment;
using Korvo.Remote;

/// <summary>The shop's payment services, each with a fake store.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class PaymentTests : IDisposable
{
    /// <summary>
    /// The item id of gems in the account, in product rewards and in prices.
    /// </summary>
    const string Gem = "hard";

    readonly ClientServerPair _pair;
    /// <summary>
    /// Events in the order in which they were raised. Tests clear the list when a new phase begins,
    /// so that the next comparison covers only that phase.
    /// </summary>
    readonly List<string> _events = [];

    public PaymentTests()
    {
        _pair = new ClientServerPair(new InProcessServer(content: BuiltContent.Game));
        SavedGame.Get("middle").Load(_pair);
        _pair.SignIn();
    }

    public void Dispose() => _pair.Dispose();

    /// <summary>
    /// Looked up on each use and not kept in a field, so that after RestartClient a test does not
    /// hold on to a service obtained before it.
    /// </summary>
    PaymentTransactionStorage Journal => _pair.GetService<PaymentTransactionStorage>();
    /// <summary>
    /// Read from the account in a server turn, not from the client's currencies, so it changes only
    /// when the server has really delivered something.
    /// </summary>
    long Gems => _pair.RunTurn(turn => turn.Account.CountItems(Gem));
    string ReceivedEvents => string.Join(' ', _events);

    /// <summary>
    /// Subscribes to the manager and returns it, so that creation and recording fit into one
    /// expression. It has to come before Init or GetAdditionalProducts, because the fake stores
    /// answer within those calls and the events would be missed. An error is appended only if there
    /// is one: a list with one product gives "products:gems_1", without a second colon.
    /// </summary>
    T RecordEvents<T>(T manager)
        where T : IPaymentManager
    {
        manager.OnInited += (products, error) => _events.Add($"inited:{products.Count}{Describe(error)}");
        manager.OnAdditionalProductsReceived += (products, error) =>
            _events.Add($"products:{string.Join(',', products.Select(x => x.Id))}{Describe(error)}");
        manager.OnPurchaseSuccess += (_, _, _, result) => _events.Add($"bought:{result.ProductId}:{result.Error}");
        manager.OnPurchaseError += error => _events.Add($"error:{error}");
        manager.OnNeedBlockerClose += () => _events.Add("unblocked");
        return manager;

        static string Describe(string error) => string.IsNullOrEmpty(error) ? "" : ":" + error;
    }

    /// <summary>
    /// Builds an item that both the app store and the web shop can sell. Its Google key must have
    /// the same prefix as the product that OpenStore registers, or the fake store would not find
    /// it. The reward can stay empty, because the delivered gems come from the server's own product
    /// with this key.
    /// </summary>
    ExternalStorePurchaseItem CreatePurchaseItem(string key = "gems_1") =>
        _pair
            .GetService<ExternalStorePurchaseItem.ExternalStoreItemFactory>()
            .Create(
                new()
                {
                    StoreKey = key,
                    GoogleKey = "com.korvo." + key,
                    XSollaKey = key,
                    Reward = [],
                },
                new()
            );

    // ---- an app store ----

    sealed class FakeStore : IStorePackage, IStoreController
    {
        /// <summary>
        /// Set by Initialize, so a purchase is possible only after the manager has been
        /// initialized.
        /// </summary>
        public IStoreListener Listener;
        public List<StoreProduct> Products { get; } = [];
        /// <summary>
        /// While this is null, purchases succeed. Otherwise each one fails with this reason.
        /// </summary>
        public StorePurchaseFailure? Refusal;
        /// <summary>
        /// A list and not a set, so that confirming the same product twice would be noticed.
        /// </summary>
        public readonly List<string> Confirmed = [];

        /// <summary>
        /// Reports success before it returns, at a time when there are no products yet. That is why
        /// the first recorded event is "inited:0".
        /// </summary>
        public void Initialize(
            string productId,
            IReadOnlyDictionary<string, string> storeIds,
            IStoreListener listener
        ) => (Listener = listener).OnInitialized(this);

        public void FetchAdditionalProducts(
            IReadOnlyCollection<string> ids,
            Action onSuccess,
            Action<StoreInitializeFailure, string> onFail
        )
        {
            // Turns every requested id into a product without any check, so an unsuitable id that
            // the manager lets through becomes visible in its event.
            Products.AddRange(ids.Select(id => new StoreProduct(id, id) { Price = 0.99m, CurrencyCode = "USD" }));
            onSuccess();
        }

        public void InitiatePurchase(string productId)
        {
            // A copy, so the product in the list stays without a receipt if the purchase is
            // refused.
            var product = Products.Find(x => x.Id == productId) with { Receipt = "r", TransactionId = "t1" };
            if (Refusal is { } reason)
                Listener.OnPurchaseFailed(product, reason, "");
            else
            {
                // The paid copy has to be in the list before the listener is called, so that a
                // listener that looks there finds the receipt.
                Products[Products.FindIndex(x => x.Id == productId)] = product;
                Listener.ProcessPurchase(product);
            }
        }

        /// <summary>
        /// Only takes a note. The product keeps its receipt in the list, so it is still there when
        /// purchases are completed a second time.
        /// </summary>
        public void ConfirmPendingPurchase(StoreProduct product) => Confirmed.Add(product.Id);
    }

    (FakeStore, PaymentManagerStore) OpenStore()
    {
        var store = new FakeStore();
        var manager = RecordEvents(
            new PaymentManagerStore(new(store), _pair.GetService<RemoteCommunication>(), Journal)
        );
        manager.Init(new() { StoreKey = "x" });
        const string key = "com.korvo.gems_1";
        // Only the first product has both a store key and a Google key. The other two lack one of
        // them and must be left out, so the event lists a single id.
        manager.GetAdditionalProducts([
            new() { StoreKey = "gems_1", GoogleKey = key },
            new() { GoogleKey = key },
            new() { StoreKey = "c" },
        ]);
        Assert.Equal("inited:0 products:com.korvo.gems_1", ReceivedEvents);
        // Purchases are compared with an exact text, so the events of the setup must not remain.
        _events.Clear();
        return (store, manager);
    }

    /// <summary>
    /// Plays the part of the payment service: the server then regards the open payment as paid,
    /// without a page or a message from a store.
    /// </summary>
    void Charge() => _pair.RunTurn(turn => HandlerRegistry.Default.Commands["charge"](turn, []));

    /// <summary>
    /// Opens a payment in the journal without a manager. The id is set by a callback, so it is
    /// returned only after Step has given the server time to reply. The tests find the payment
    /// again by "sku".
    /// </summary>
    string OpenTransaction()
    {
        string id = null;
        Journal.OpenPaymentTransaction(
            "GOOGLE",
            "PURCHASE",
            "gems_1",
            "sku",
            "",
            "",
            "",
            opened => id = opened,
            _ => { }
        );
        _pair.Step(5);
        return id;
    }

    /// <summary>An unconfirmed purchase stays in the app store, so it cannot get lost.</summary>
    [Fact]
    public void An_app_store_purchase_is_confirmed_only_when_the_server_has_delivered_it()
    {
        var (store, manager) = OpenStore();
        long gemsBefore = Gems;
        int bonusPercent = _pair.RunTurn(turn => turn.GetGemBonusPercent()); // 0, except on gem days.
        // With a bonus of 25 percent this is 80 + 2000 / 100 = 100. The multiplication has to come
        // first, because 25 / 100 is 0 in whole numbers.
        int gemsInPack = 80 + 80 * bonusPercent / 100;

        // The player has paid, but the store has not informed the server yet.
        manager.Purchase(CreatePurchaseItem());
        _pair.Step(10);
        // The store accepted the purchase, but the server does not know of a payment. The player
        // gets an error and can go on, while the unconfirmed purchase can still be completed
        // later.
        Assert.Equal("unblocked error:error_transaction_not_paid", ReceivedEvents);
        Assert.Empty(store.Confirmed);
        Assert.Equal(gemsBefore, Gems);
        Assert.False(Journal.IsHasProcessingPayment()); // The player can buy other things meanwhile.

        // Now the server knows about the payment.
        Charge();
        _events.Clear();
        manager.CompletePurchases();
        // Called before any step, so the second attempt begins while the first one still waits for
        // the server.
        manager.CompletePurchases(); // Must not deliver the gems twice.
        _pair.Step(10);
        Assert.Equal("bought:gems_1:ok", ReceivedEvents);
        Assert.Single(store.Confirmed);
        Assert.Equal(gemsBefore + gemsInPack, Gems);
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void A_cancelled_transaction_is_delivered_only_if_it_was_paid_for(bool isPaid)
    {
        string id = OpenTransaction();
        if (isPaid)
            Charge();
        Journal.CancelTransaction(id);
        _pair.Step(5);

        // Counted after the cancellation, so the test also fails if cancelling a paid transaction
        // already delivers the gems. They must come from the request that follows.
        long gems = Gems;
        // Sent directly, because it is the server that has to decide here, whatever the client's
        // journal contains.
        _pair.SendRequest(RemoteEventName.process_transaction, new ProcessTransactionModel { TransactionId = id });
        Assert.Equal(isPaid, Gems > gems);
    }

    [Fact]
    public void On_four_of_fourteen_days_gem_packs_contain_a_quarter_more()
    {
        // One factor for each day. Only their frequency is checked, so it does not matter on which
        // day of the schedule the test begins.
        var factors = new List<double>();
        for (int day = 0; day < 14; day++)
        {
            var packs = _pair.RunTurn(turn =>
                turn.GetStaticProducts().Where(product => product.Reward[0].Id == Gem).ToList()
            );
            // Makes sure that the filter has found the packs, before their factors are compared.
            Assert.Equal(5, packs.Count);
            factors.Add(Assert.Single(packs.Select(GetFactor).Distinct())); // The same for all packs.
            _pair.Server.Time.Now += TimeSpan.FromDays(1);
        }
        // The exact comparison is intended: 100 / 80 is precisely 1.25, and a bonus that is
        // rounded differently would not be counted.
        Assert.Equal(4, factors.Count(factor => factor == 1.25));
        Assert.Equal(10, factors.Count(factor => factor == 1));

        double GetFactor(PremiumStore pack)
        {
            // The product in the tables, which always has the usual number of gems.
            var usualPack = _pair.RunTurn(turn => turn.FindProductByKey(pack.StoreKey));
            // Without the cast, 100 / 80 would be 1, and gem days would look like usual days.
            return (double)CountGems(pack) / CountGems(usualPack);
        }

        // Adds both lists, so it makes no difference whether the additional gems are part of the
        // reward or of the bonus.
        static long CountGems(PremiumStore pack) => pack.Reward.Concat(pack.BonusReward).Sum(gems => gems.Value);
    }

    [Theory]
    [
        InlineData(StorePurchaseFailure.UserCancelled, "error:UserCancelled", false),
        InlineData(StorePurchaseFailure.DuplicateTransaction, "", true)
    ]
    public void A_store_error_closes_the_payment_unless_it_is_a_duplicate(
        StorePurchaseFailure reason,
        string expected,
        bool isOpen
    )
    {
        var (store, manager) = OpenStore();
        store.Refusal = reason;
        manager.Purchase(CreatePurchaseItem());
        _pair.Step(10);
        // For the duplicate, the empty text means that no event was raised at all, not that an
        // error without a text was reported.
        Assert.Equal(expected, ReceivedEvents);
        Assert.Equal(isOpen, Journal.IsHasProcessingPayment());
    }

    [Fact]
    public void After_switching_the_payment_service_only_the_new_one_raises_events()
    {
        var store = new StorePaymentManagerStatic(new FakeStore());
        var first = new PaymentManagerStore(store, _pair.GetService<RemoteCommunication>(), Journal);
        var second = new PaymentManagerXSolla(
            new FakeWebShop(),
            _pair.GetService<RemoteCommunication>(),
            _pair.GetService<HostController>(),
            Journal
        );
        var phone = new PaymentManagerMobile(first, second);

        // Like the shop, the handler has to move to the new service when it is told to.
        void OnInited(List<VantorProduct> products, string error) => _events.Add("inited");
        phone.SetOnPaymentManagerUpdate(
            onUnsubscribe: () => phone.OnInited -= OnInited,
            onSubscribe: () => phone.OnInited += OnInited
        );
        phone.OnInited += OnInited;

        phone.ChangeManagerToXsolla();
        // If the handler were still attached to the first service, this would record an event, and
        // the call of phone.Init below would record none.
        first.Init(new());
        Assert.Empty(_events);
        phone.Init(new());
        Assert.Equal("inited", ReceivedEvents);

        // After the end, the first service does not react to its store either.
        _events.Clear();
        phone.Dispose();
        // Listens to the first service directly. Otherwise the silence could merely mean that the
        // phone's manager no longer passes its events on.
        RecordEvents(first);
        // The fake store reports its initialization at once, so an event would already be in the
        // list at the next line.
        store.Init("x", new Dictionary<string, string>());
        Assert.Empty(_events);
    }

    // ---- the web shop ----

    sealed class FakeWebShop : IWebShop
    {
        /// <summary>
        /// One entry for each token that reached the shop. Requests that were refused or lost leave
        /// no trace here.
        /// </summary>
        public readonly List<string> Tokens = [];
        /// <summary>
        /// Pay and CloseAsPlayer belong to the page opened last, and are null before the first
        /// purchase. A test that needs an older page must keep its callback before the next
        /// purchase replaces it.
        /// </summary>
        public Action<WebShopOrder> Pay;
        public Action CloseAsPlayer;

        public void SetAccess(string token, string projectId, bool isSandbox) => Tokens.Add(token);

        public void GetPackages(
            int limit,
            int offset,
            string locale,
            string country,
            Action<WebShopCatalogue> onSuccess,
            Action<WebShopError> onError
        ) => onSuccess(new() { Items = [new() { Sku = "gems_1" }] });

        /// <summary>
        /// Only opens the page, so to speak. Nothing is reported until the test pays or closes it.
        /// </summary>
        public void Purchase(
            string sku,
            Action<WebShopOrder> onPaid,
            Action<WebShopError> onError,
            Action<bool> onClosed
        )
        {
            Pay = onPaid;
            CloseAsPlayer = () => onClosed(true);
        }
    }

    (FakeWebShop, PaymentManagerXSolla) OpenWebShop()
    {
        // Unlike OpenStore, this neither initializes the manager nor requests products, so no
        // events are recorded and no token has been requested yet.
        var shop = new FakeWebShop();
        return (
            shop,
            RecordEvents(
                new PaymentManagerXSolla(
                    shop,
                    _pair.GetService<RemoteCommunication>(),
                    _pair.GetService<HostController>(),
                    Journal
                )
            )
        );
    }

    [Fact]
    public void A_refused_payment_token_is_requested_again_despite_a_later_purchase()
    {
        var (shop, manager) = OpenWebShop();

        // The list of products and each purchase need a token. Only the first one is refused.
        _pair.Server.Game.FailNextRequest(RemoteEventName.xsolla_token, "error_busy");
        // This request receives the refusal, so it must be sent before the purchase requests its
        // own token.
        manager.GetAdditionalProducts([]);
        _pair.Step(5);
        manager.Purchase(CreatePurchaseItem());
        _pair.Step(10);
        // This token belongs to the purchase. The refusal itself is not reported as an error,
        // because the request is still going to be repeated.
        Assert.Single(shop.Tokens);
        Assert.Equal("", ReceivedEvents);

        // Two seconds later, the client requests the token for the list again.
        _pair.Wait(3).Step(10);
        Assert.Equal(2, shop.Tokens.Count);
        Assert.Equal("unblocked products:gems_1", ReceivedEvents); // The first event belongs to the purchase.
    }

    [Fact]
    public void A_lost_payment_token_is_requested_again()
    {
        var (shop, manager) = OpenWebShop();
        // With null, the request remains unanswered, which is different from a refusal.
        _pair.Server.FakeReplies[RemoteEventName.xsolla_token] = null;
        manager.Purchase(CreatePurchaseItem());
        _pair.Step(10);
        // Has to happen before the client tries again, or the second request would get lost too.
        _pair.Server.FakeReplies.Clear();
        Assert.Empty(shop.Tokens);

        // The client waits for half a minute, and tries again after two seconds.
        _pair.Wait(30).Wait(3).Step(10);
        Assert.Single(shop.Tokens);
    }

    [Fact]
    public void Closing_the_payment_page_cancels_the_purchase_unless_it_was_paid()
    {
        var (shop, manager) = OpenWebShop();
        manager.Purchase(CreatePurchaseItem());
        _pair.Step(10);
        shop.Pay(new() { Id = 7 });
        // A page is also closed after a payment. The exact comparison below shows that this adds
        // no cancellation.
        shop.CloseAsPlayer();
        Assert.Equal("bought:gems_1:ok", ReceivedEvents);
        Assert.True(Journal.IsHasProcessingPayment()); // Until the server has delivered the goods.

        manager.Purchase(CreatePurchaseItem());
        _pair.Step(10);
        shop.CloseAsPlayer();
        // Compares only the end, because the event of the first purchase is still in the list.
        Assert.EndsWith("error:cancel", ReceivedEvents);
    }

    /// <summary>The server may end a purchase before the client knows that its page was closed.</summary>
    [Fact]
    public void Closing_an_old_payment_page_does_not_cancel_the_next_purchase()
    {
        var (shop, manager) = OpenWebShop();
        manager.Purchase(CreatePurchaseItem());
        _pair.Step(10);
        // The second purchase overwrites the callback in the shop, so the one of the first page is
        // kept here.
        var closeFirstPage = shop.CloseAsPlayer;
        manager.Purchase(CreatePurchaseItem());
        _pair.Step(10);

        closeFirstPage();
        Assert.DoesNotContain("cancel", ReceivedEvents);
        // The page of the current purchase must still be able to cancel it. Otherwise a manager
        // that ignores all closed pages would pass.
        shop.CloseAsPlayer();
        Assert.EndsWith("error:cancel", ReceivedEvents);
    }

    [Fact]
    public void A_reply_without_a_token_ends_the_purchase()
    {
        var (shop, manager) = OpenWebShop();
        // An empty reply, not a lost one: the server has answered, so the client ends the purchase
        // and its journal entry instead of waiting and trying again.
        _pair.Server.FakeReplies[RemoteEventName.xsolla_token] = new();
        manager.Purchase(CreatePurchaseItem());
        _pair.Step(10);
        Assert.Equal("error:Some error with Xsolla", ReceivedEvents);
        Assert.False(Journal.IsHasProcessingPayment());
        Assert.Empty(shop.Tokens);
    }

    // ---- other services, and the payment journal ----

    [Fact]
    public void Steam_and_Windows_payments_list_the_products_of_the_server()
    {
        // One product with the keys of both services, so the ids "s" and "x" show that each
        // service picks its own key.
        var products = new List<PremiumStore>
        {
            new()
            {
                SteamKey = "s",
                SteamPrice = 499,
                XSollaKey = "x",
                XsollaPrice = "$4.99",
            },
        };
        RecordEvents(new PaymentManagerSteam()).GetAdditionalProducts(products);
        RecordEvents(
                new PaymentManagerWindows(
                    _pair.GetService<HostController>(),
                    new(),
                    _pair.GetService<MetaServerToken>()
                )
            )
            .GetAdditionalProducts(products);
        Assert.Equal("products:s products:x", ReceivedEvents);
    }

    [Fact]
    public void The_payment_journal_survives_a_restart_without_blocking_new_payments()
    {
        string id = OpenTransaction();
        Assert.True(Journal.IsHasProcessingPayment());

        _pair.RestartClient().SignIn();
        // After the restart the payment no longer counts as being processed, so the player can buy
        // something else. The journal still knows it, as the next line shows, so a late payment
        // can be assigned.
        Assert.False(Journal.IsHasProcessingPayment());
        Assert.Equal(id, Journal.FindTransaction("sku"));

        Journal.CancelTransaction(id);
        // Checked without a step in between: the client removes the entry itself and does not wait
        // for the server.
        Assert.False(Journal.IsKnown(id));
    }

    [Fact]
    public void The_separate_price_of_a_single_item_pack_never_exceeds_its_own_price() =>
        _pair.RunTurn(turn =>
        {
            const float cent = 0.01f;
            foreach (var pack in turn.Content.Tables.Shop.Products.Where(product => product.Reward.Count == 1))
                Assert.InRange(turn.GetSeparateDollarPrice(pack.Reward), cent, pack.SteamPrice * cent + cent / 2);
            foreach (var pack in turn.GetGoodsForSale().Select(good => good.Record))
                if (pack is { Price: [{ Id: "hard" }], Reward.DefaultValue: [_] goods })
                    Assert.InRange(
                        turn.GetSeparateDollarPrice(goods),
                        cent,
                        turn.GetSeparateDollarPrice(pack.Price) + cent / 2
                    );
        });

    /// <summary>The shop sells 150 wood for 10 gems, and also 150 ore.</summary>
    [Fact]
    public void The_separate_price_adds_up_all_gems_before_converting_them() =>
        _pair.RunTurn(turn =>
            Assert.Equal(
                turn.GetSeparateDollarPrice([ItemType.COIN.Of("hard", 20)]),
                turn.GetSeparateDollarPrice([ItemType.COIN.Of("wood", 150), ItemType.COIN.Of("ore", 150)])
            )
        );

    /// <summary>
    /// The current price is 1.99. Doubled it is 3.98, which becomes 3.99 only where the current
    /// price is written as "1.99" and so ends in .99. The last multiplier gives about 4.990001,
    /// which is rounded to 4.99.
    /// </summary>
    [Theory]
    [InlineData("en-US", 2, "3.99 USD")] // Like the current price, it ends in .99.
    [InlineData("de-DE", 2, "3,98 USD")] // The current price has a comma.
    [InlineData("de-DE", 2.507538f, "4,99 USD")] // 4.99 / 1.99, rounded.
    public void The_price_without_the_discount_depends_on_how_prices_are_written(
        string culture,
        float multiplier,
        string shown
    )
    {
        var item = _pair
            .GetService<ExternalStorePurchaseItem.ExternalStoreItemFactory>()
            .Create(
                new()
                {
                    StoreKey = "gems_1",
                    Reward = [],
                    OldPriceMulti = multiplier,
                },
                new() { PriceDecimal = 1.99m, Currency = "USD" }
            );
        var before = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = new(culture);
        try
        {
            // The price has to be read while the other culture is set, because the item was
            // created before the change.
            Assert.Equal(shown, item.OldLocalizedPrice);
        }
        finally
        {
            // The thread may go on to run other tests, which must not inherit this culture, even
            // if the assertion fails.
            CultureInfo.CurrentCulture = before;
        }
    }

    [Fact]
    public void After_a_reconnect_a_purchase_that_has_not_begun_is_refused()
    {
        // Leaves the start of the transaction unanswered, so the purchase is still waiting to
        // begin when the connection is restored.
        _pair.Server.FakeReplies[RemoteEventName.start_transaction] = null;
        var shop = _pair.GetService<ShopController>();
        var results = new List<string>();
        _pair.GetService<ShopStorage>().TryGetByProductId("gems_2", out var gems);
        shop.PurchaseExternalItem(
            (ExternalStorePurchaseItem)gems,
            (item, error) => results.Add($"{item?.SKU ?? "nothing"}: {error}")
        );
        _pair.Step(5);
        // The shop reacts within this call, so no step is needed before the checks.
        _pair.GetService<GameMessenger>().RaiseEvent(new FastReconnectCompleteSignal());

        Assert.Equal(["nothing: " + MessagesConst.STATUS_SERVER_NOT_AVAILABLE], results);
        // If this stayed true, the shop would still regard the refused purchase as running.
        Assert.False(shop.IsPurchaseInProgress.Value);
    }

    [Fact]
    public void A_late_delivery_does_not_complete_another_purchase()
    {
        var shop = _pair.GetService<ShopController>();
        var results = new List<string>();
        _pair.GetService<ShopStorage>().TryGetByProductId("gems_2", out var item);
        // Receives the payment page that the purchase opens.
        using var browser = new FakeBrowser();
        // The callback can come twice for one purchase: with an empty error when the player may go
        // on, and with null when the goods have arrived. Null is recorded as "bought" to tell them
        // apart.
        shop.PurchaseExternalItem((ExternalStorePurchaseItem)item, (_, error) => results.Add(error ?? "bought"));
        _pair.Step(5);

        // An empty error: the payment page is open, and the player can go on playing.
        Assert.Equal([""], results);
        // A delivery of another product must leave the waiting purchase alone. Only the matching
        // product id below completes it.
        shop.PurchaseComplete(new() { Error = ServerError.OK, ProductId = "gems_1" });
        Assert.Equal([""], results);

        shop.PurchaseComplete(new() { Error = ServerError.OK, ProductId = "gems_2" });
        Assert.Equal(["", "bought"], results);
    }
}
