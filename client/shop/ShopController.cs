namespace Korvo.Game.Shop;

using Korvo.Const;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Game.Shop.Items;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Payment;
using Korvo.Remote;
using Korvo.Tools;
using Korvo.UI;

/// <summary>
/// Handles all purchases. If the server agrees, it sells the item for the game's own currencies, or the payment service
/// sells it for real money. Only one purchase can be in progress.
/// </summary>
/// <remarks>
/// The callback of a purchase receives the item and an error:
/// <code>
/// item, null     The player has bought the item.
/// item, ""       He need not wait any longer. If the purchase succeeds, the goods arrive later.
/// item, error    The purchase has failed.
/// null, error    It has not begun.
/// </code>
/// For real money, the callback is called several times: when the payment page has opened, after the payment, and when
/// the goods arrive, which the server may repeat after a new sign-in.
/// </remarks>
public sealed class ShopController(
    ShopStorage shopStorage,
    RewardModel rewardModel,
    IPaymentManager paymentManager,
    RemoteCommunication remoteCommunication,
    NotificationController notificationController,
    Lazy<Player> player,
    HostController hostController,
    PaymentTransactionStorage paymentTransactionStorage,
    GameMessenger gameMessenger
) : IInitializable, IDisposable
{
    /// <summary>The shop closes this many seconds before server maintenance.</summary>
    const int MaintenanceLeadTime = 300;
    const string UnavailableError = "error_purchases_temp_unavailable";
    const string RefusedError = "message.error_purchasing_error";
    const string BusyError = "error_still_buying";

    /// <summary>The seconds after which a missing reply is treated as lost.</summary>
    const double ReplyTimeout = 30;

    /// <summary>
    /// Whether unfinished purchases of an earlier run must still be completed. This happens once per process. The field
    /// is static, so that a restart of the game does not repeat it.
    /// </summary>
    static bool _isInitialCompletePurchase = true;

    readonly List<PremiumStore> _premiumList = [];
    readonly List<DoubleOffer> _doubleOffers = [];

    /// <summary>The transactions whose goods have been shown. After a reconnect, the server may repeat them.</summary>
    readonly HashSet<string> _shownTransactions = [];

    /// <summary>
    /// The purchase that the player waits for; null if there is none. Replies for others are ignored.
    /// </summary>
    Purchase _processedItem;

    /// <summary>Whether the purchased items are shown, if they are paid with the game's own currencies.</summary>
    bool _isNeedShowPopupOnSuccess;

    /// <summary>
    /// The last purchase for real money, until it fails. The player may pay late, and buy other items in the meantime.
    /// </summary>
    Purchase _payment;

    /// <summary>
    /// Raised when the payment service is ready or has failed. The value is the error; null or empty after success.
    /// </summary>
    public event Action<string> OnInitComplete;
    public event Action OnPurchaseSuccess;

    /// <summary>True from the first request to the server until the purchase has ended.</summary>
    public SpecialReactiveProperty<bool> IsPurchaseInProgress { get; } = new(false);
    public string ShopCurrency { get; private set; } = "USD";

    public void Initialize()
    {
        Subscribe();
        // Moves the subscriptions if the payments switch to another service.
        paymentManager.SetOnPaymentManagerUpdate(onUnsubscribe: Unsubscribe, onSubscribe: Subscribe);
        gameMessenger.Subscribe<FastReconnectCompleteSignal>(OnReconnected);
    }

    public void Dispose() => gameMessenger.Unsubscribe<FastReconnectCompleteSignal>(OnReconnected);

    void Subscribe()
    {
        paymentManager.OnInited += PaymentManagerInited;
        paymentManager.OnPurchaseSuccess += PurchaseSuccess;
        paymentManager.OnPurchaseError += PurchaseError;
        paymentManager.OnAdditionalProductsReceived += AdditionalProductsReceived;
        paymentManager.OnNeedBlockerClose += BlockerClose;
    }

    void Unsubscribe()
    {
        paymentManager.OnInited -= PaymentManagerInited;
        paymentManager.OnPurchaseSuccess -= PurchaseSuccess;
        paymentManager.OnPurchaseError -= PurchaseError;
        paymentManager.OnAdditionalProductsReceived -= AdditionalProductsReceived;
        paymentManager.OnNeedBlockerClose -= BlockerClose;
    }

    // ---- the catalogue ----

    /// <summary>Starts the payment service, which requires a product for this.</summary>
    public void Init(PremiumStore initialProduct)
    {
        _premiumList.Add(initialProduct);
        paymentManager.Init(initialProduct);
    }

    void PaymentManagerInited(List<VantorProduct> products, string error)
    {
        ShopCurrency = products?.Find(product => !string.IsNullOrEmpty(product.Currency))?.Currency ?? ShopCurrency;
        OnInitComplete?.Invoke(error);
    }

    /// <summary>Asks the payment service which of the server's products it can sell.</summary>
    public void GetAdditionalProducts(PersonalStoreContainer container)
    {
        _premiumList.Clear();
        _premiumList.AddRange(container.StaticPremium ?? []);
        _premiumList.AddRange(container.DynamicPremium ?? []);

        _doubleOffers.Clear();
        _doubleOffers.AddRange(container.DoubleOffers ?? []);
        foreach (var pair in _doubleOffers)
            _premiumList.AddRange(new[] { pair.LeftOffer, pair.RightOffer }.Where(half => half != null));

        paymentManager.GetAdditionalProducts(_premiumList);
    }

    void AdditionalProductsReceived(List<VantorProduct> products, string error)
    {
        // After an error, products may be missing. The shop then leaves out their items.
        shopStorage.SetData(_premiumList, _doubleOffers, products ?? []);
        if (!_isInitialCompletePurchase)
            return;
        paymentManager.CompletePurchases();
        _isInitialCompletePurchase = false;
    }

    // ---- buying ----

    public bool IsMaintenanceStartSoon()
    {
        var realm = hostController.CurrentConnectData?.Realm;
        if (realm == null)
            return false;
        int secondsLeft = TimeTools.GetSecondsUntil(realm.TechnicalWorkStartTime);
        return secondsLeft is > 0 and <= MaintenanceLeadTime;
    }

    public bool IsNeedShowWaiterPopup(BasePurchaseItem item) =>
        !IsMaintenanceStartSoon() && paymentManager.IsNeedShowWaiter(item);

    /// <summary>Starts a purchase with a request to the server. Fails if another purchase is in progress.</summary>
    void StartPurchase(Purchase purchase, bool isOffer, string uuid, Action onAllowed)
    {
        if (IsPurchaseInProgress.Value)
        {
            purchase.OnOperationComplete(null, BusyError);
            return;
        }

        _processedItem = purchase;
        IsPurchaseInProgress.Value = true;
        WaitForReply(purchase, onNoReply: () => Refuse(MessagesConst.STATUS_SERVER_NOT_AVAILABLE));
        StartTransaction(
            isOffer,
            purchase.Item.SKU,
            uuid,
            () =>
            {
                if (purchase == _processedItem)
                    onAllowed();
            },
            _ =>
            {
                if (purchase == _processedItem)
                    Refuse(RefusedError); // Whatever the server's reason is.
            }
        );

        void Refuse(string error)
        {
            StopWaiting(purchase);
            purchase.OnOperationComplete(null, error);
        }
    }

    /// <summary>Asks the server whether the item is for sale. Nothing has to be ended afterwards.</summary>
    void StartTransaction(bool isOffer, string storeKey, string uuid, Action onSuccess, Action<string> onFail) =>
        remoteCommunication.InvokeEvent(
            RemoteEventName.start_transaction,
            new TransactionRequestModel
            {
                IsOffer = isOffer,
                StoreKey = storeKey,
                Uuid = uuid,
            },
            reply =>
            {
                if (reply.Error == ServerError.OK)
                    onSuccess();
                else
                    onFail(reply.Error);
            }
        );

    /// <summary>Begins the next step of a purchase, and the time limit for its reply.</summary>
    static void WaitForReply(Purchase purchase, Action onNoReply)
    {
        purchase.OnNoReply = onNoReply;
        purchase.Timeout?.Dispose();
        purchase.Timeout = Clock.After(ReplyTimeout, onNoReply, unscaled: true);
    }

    /// <summary>Does nothing if the player does not wait for this purchase.</summary>
    void StopWaiting(Purchase purchase)
    {
        if (purchase != _processedItem)
            return;

        _processedItem = null;
        IsPurchaseInProgress.Value = false;
        purchase.Timeout.Dispose();
    }

    void End(Purchase purchase, string error)
    {
        StopWaiting(purchase);
        purchase.OnOperationComplete(purchase.Item, error);
    }

    /// <summary>Lets the player continue in the game. The goods have already arrived, or will arrive later.</summary>
    void EndWithoutResult(Purchase purchase) => End(purchase, error: "");

    // The reply was lost with the connection.
    void OnReconnected(FastReconnectCompleteSignal signal) => _processedItem?.OnNoReply();

    public void PurchaseExternalItem(
        ExternalStorePurchaseItem item,
        Action<BasePurchaseItem, string> onOperationComplete
    )
    {
        if (IsMaintenanceStartSoon() || paymentTransactionStorage.IsHasProcessingPayment())
        {
            onOperationComplete(null, UnavailableError);
            return;
        }

        var purchase = new Purchase(item, onOperationComplete);
        StartPurchase(
            purchase,
            item.IsOffer,
            uuid: item.IsOffer ? item.Uid : item.SKU,
            () =>
            {
                // Paying can take long. After the time limit, the player can continue in the game, and the purchase
                // goes on.
                WaitForReply(purchase, onNoReply: () => EndWithoutResult(purchase));
                _payment = purchase;
                paymentManager.Purchase(item);
            }
        );
    }

    /// <summary>
    /// Buys an item for the game's own currencies. Shortly before server maintenance, only shows an error. The callback
    /// is then not called.
    /// </summary>
    public void PurchaseInternalItem(
        BasePurchaseItem item,
        Action<BasePurchaseItem, string> onOperationComplete,
        bool isNeedShowPopupOnSuccess
    )
    {
        if (IsMaintenanceStartSoon())
        {
            Error.ShowError(UnavailableError);
            return;
        }

        var purchase = new Purchase(item, onOperationComplete);
        StartPurchase(
            purchase,
            isOffer: false,
            uuid: item.SKU,
            () =>
            {
                _isNeedShowPopupOnSuccess = isNeedShowPopupOnSuccess;

                // Saves a request that the server would refuse.
                var price = (item as InternalStorePurchaseItem)?.Price ?? [];
                bool canPay = price.TrueForAll(part =>
                    player.Value.PlayerCurrencies.IsHave(part.ItemId, part.ItemCount)
                );
                if (!canPay)
                {
                    End(purchase, "error_no_money");
                    return;
                }

                WaitForReply(purchase, onNoReply: () => EndWithoutResult(purchase));
                remoteCommunication.InvokeEvent(
                    RemoteEventName.buy_in_game_item,
                    new InternalPurchaseRequestDto { Key_code = item.ItemId },
                    reply =>
                    {
                        if (purchase == _processedItem)
                            OnInternalPurchaseServerResponse(purchase, reply);
                    }
                );
            }
        );
    }

    void OnInternalPurchaseServerResponse(Purchase purchase, RemoteModel reply)
    {
        bool isBought = reply.Error == ServerError.OK;
        End(purchase, isBought ? null : reply.Error);
        if (!isBought)
            return;

        if (reply is BuyStoreModel bought)
            ShowPurchasedItems(purchase.Item, bought.RewardContainer);
        OnPurchaseSuccess?.Invoke();
    }

    void ShowPurchasedItems(BasePurchaseItem item, BaseRewardContainer bought)
    {
        bool hasRewards = bought?.GetRewardsFromSource() is { Count: > 0 };
        bool hasEventRewards = bought?.RewardType == RewardsType.EventPurchase && bought.GetRewards() is { Count: > 0 };
        if (_isNeedShowPopupOnSuccess && (hasRewards || hasEventRewards))
        {
            VantorLog.Log(
                LogCategory.PAYMENT,
                $"PRODUCT: OnInternalPurchaseServerResponse set product id to {item?.ItemId}"
            );
            rewardModel.AddRewards(
                bought,
                Localization.Text("shop_screen.successful_purchase"),
                isNeedCreateFlyItems: false
            );
            return;
        }

        VantorLog.Log(LogCategory.PAYMENT, "PRODUCT: OnInternalPurchaseServerResponse reward count is 0");
        notificationController.ShowToast("shop_screen.successful_purchase");
    }

    // ---- purchases for real money ----

    /// <param name="productId">The key in the payment service. The result has the one in the game.</param>
    void PurchaseSuccess(string orderId, string receiptId, string productId, TransactionStatusModel result)
    {
        if (IsLastPayment(result.ProductId))
            End(_payment, result.Error == ServerError.OK ? null : result.Error);
        SendStatistic(result.ProductId, orderId, receiptId);
        OnPurchaseSuccess?.Invoke();
    }

    void PurchaseError(string error)
    {
        var failed = _payment;
        _payment = null;
        if (failed != null)
            End(failed, error);
    }

    void BlockerClose()
    {
        if (_payment != null)
            EndWithoutResult(_payment);
    }

    void SendStatistic(string id, string orderId, string receiptId)
    {
        var item = FindBoughtItem(id);
        if (item is ExternalStorePurchaseItem { ProductData: { } product })
            VantorLog.PrecreatedLogs.SendRealCurrencyPayment(
                orderId,
                receiptId,
                price: (double)product.PriceDecimal,
                priceDecimal: product.PriceDecimal,
                item.SKU,
                product.Currency
            );
    }

    /// <summary>False if the player has begun another payment in the meantime.</summary>
    bool IsLastPayment(string productId) => _payment != null && _payment.Item.SKU == productId;

    BasePurchaseItem FindBoughtItem(string productId)
    {
        if (IsLastPayment(productId))
            return _payment.Item; // The shop removes an offer before its goods arrive.

        shopStorage.TryGetByProductId(productId, out var item);
        return item;
    }

    /// <summary>Handles the server's message about the delivery of a purchase, or about its failure.</summary>
    public void PurchaseComplete(PurchaseResponseDto response)
    {
        if (response.Error != ServerError.OK)
        {
            Error.ShowError(response.Error); // The payment service or the timeout ends the purchase.
            return;
        }

        var container = response.RewardContainer;
        string productId = container?.GetProductId();
        if (string.IsNullOrEmpty(productId))
            productId = response.ProductId; // Some types of containers have no product id.

        if (IsLastPayment(productId))
            End(_payment, error: null);
        if (container == null)
            return;

        // After a new sign-in, the server sends the last purchases again.
        string transaction = response.Transaction;
        bool wasShown = !string.IsNullOrEmpty(transaction) && !_shownTransactions.Add(transaction);
        if (wasShown)
            return;

        rewardModel.AddRewards(
            ConvertRewards(FindBoughtItem(productId), container),
            Localization.Text("shop_screen.successful_purchase"),
            isNeedCreateFlyItems: false
        );
    }

    /// <summary>Converts the rewards of premium accounts and offers, because these have their own windows.</summary>
    static BaseRewardContainer ConvertRewards(BasePurchaseItem bought, BaseRewardContainer container)
    {
        string id = container.GetProductId();
        string icon = container.GetMainIcon();
        var source = container.GetRewardsFromSource();
        var rewards = container.GetRewards();
        return bought switch
        {
            PremiumStorePurchaseItem or SuperPremiumStorePurchaseItem => new PremiumPurchaseRewardContainer(
                id,
                icon,
                source,
                rewards
            ),
            OfferStorePurchaseItem => new OfferPurchaseRewardContainer(id, icon, source, rewards),
            _ => container,
        };
    }

    /// <summary>An item that is being bought, and the callback of the window that buys it.</summary>
    sealed class Purchase(BasePurchaseItem item, Action<BasePurchaseItem, string> onOperationComplete)
    {
        public BasePurchaseItem Item => item;
        public Action<BasePurchaseItem, string> OnOperationComplete => onOperationComplete;

        /// <summary>Ends the current step if its reply is lost or late.</summary>
        public Action OnNoReply;
        public IDisposable Timeout;
    }
}
