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
/// The one place through which the game buys anything. The server is asked first; then it sells for the game's own
/// currencies, or the payments for real money. One purchase is on its way at a time, and whoever asked for it hears how
/// it ended: null means bought, an empty text that the player goes on elsewhere and the goods come later, anything else
/// is an error.
/// </summary>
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
    /// <summary>The seconds before a maintenance in which nothing is sold.</summary>
    const int ClosingTime = 300;
    const string Closed = "error_purchases_temp_unavailable";
    const string Refused = "message.error_purchasing_error";
    const string Busy = "error_still_buying";

    /// <summary>In seconds. An answer that has not come by then was lost, or could not be read.</summary>
    const double LongestWait = 30;

    /// <summary>
    /// What the stores have left unfinished is taken up once, also if the game begins anew in the same process.
    /// </summary>
    static bool _isInitialCompletePurchase = true;

    readonly List<PremiumStore> _premiumList = [];
    readonly List<DoubleOffer> _doubleOffers = [];

    /// <summary>
    /// The payments whose goods were shown. After a lost connection the server tells of the last ones again.
    /// </summary>
    readonly HashSet<string> _delivered = [];
    BasePurchaseItem _processedItem;
    Action<BasePurchaseItem, string> _onOperationComplete;
    bool _isNeedShowPopupOnSuccess;

    /// <summary>For the purchase that is on its way. What is answered after its end comes too late.</summary>
    IDisposable _wait;

    /// <summary>The payments are ready; the text says what went wrong, and is empty when all is well.</summary>
    public event Action<string> OnInitComplete;
    public event Action OnPurchaseSuccess;

    /// <summary>From the question whether the server sells it to the answer that ends it.</summary>
    public SpecialReactiveProperty<bool> IsPurchaseInProgress { get; } = new(false);
    public string ShopCurrency { get; private set; } = "USD";

    public void Initialize()
    {
        Subscribe();
        paymentManager.SetOnPaymentManagerUpdate(Unsubscribe, Subscribe);
        gameMessenger.Subscribe<FastReconnectCompleteSignal>(Reconnected);
    }

    public void Dispose() => gameMessenger.Unsubscribe<FastReconnectCompleteSignal>(Reconnected);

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

    /// <summary>Asks the payments what of the server's list they can sell.</summary>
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
        shopStorage.SetData(_premiumList, _doubleOffers, products ?? []);
        if (!_isInitialCompletePurchase)
            return;
        paymentManager.CompletePurchases();
        _isInitialCompletePurchase = false;
    }

    // ---- buying ----

    public bool IsMaintenanceStartSoon() =>
        hostController.CurrentConnectData?.Realm is { } realm
        && TimeTools.SecondsTo(TimeTools.GetLocalTime(realm.TechnicalWorkStartTime)) is > 0 and <= ClosingTime;

    public bool IsNeedShowWaiterPopup(BasePurchaseItem item) =>
        !IsMaintenanceStartSoon() && paymentManager.IsNeedShowWaiter(item);

    /// <summary>Asks the server whether it sells the item, unless another purchase is on its way.</summary>
    void Begin(
        BasePurchaseItem item,
        bool isOffer,
        string uuid,
        Action<BasePurchaseItem, string> onOperationComplete,
        Action goOn
    )
    {
        if (IsPurchaseInProgress.Value)
        {
            onOperationComplete(null, Busy);
            return;
        }
        IsPurchaseInProgress.Value = true;
        _processedItem = item;
        _onOperationComplete = onOperationComplete;
        var wait = Await(() => End(null, MessagesConst.STATUS_SERVER_NOT_AVAILABLE));
        StartTransaction(
            isOffer,
            item.SKU,
            uuid,
            () =>
            {
                if (wait == _wait)
                    goOn();
            },
            _ =>
            {
                if (wait == _wait)
                    End(null, Refused);
            }
        );
    }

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

    IDisposable Await(Action onSilence)
    {
        _wait?.Dispose();
        return _wait = Clock.After(LongestWait, onSilence, unscaled: true);
    }

    void StopWaiting()
    {
        IsPurchaseInProgress.Value = false;
        _wait?.Dispose();
        _wait = null;
    }

    void End(BasePurchaseItem item, string error)
    {
        StopWaiting();
        var callback = _onOperationComplete;
        _processedItem = null;
        _onOperationComplete = null;
        callback?.Invoke(item, error);
    }

    public void PurchaseExternalItem(
        ExternalStorePurchaseItem item,
        Action<BasePurchaseItem, string> onOperationComplete
    )
    {
        if (IsMaintenanceStartSoon() || paymentTransactionStorage.IsHasProcessingPayment())
        {
            onOperationComplete(null, Closed);
            return;
        }
        Begin(
            item,
            item.IsOffer,
            item is OfferStorePurchaseItem ? item.Uid : item.SKU,
            onOperationComplete,
            () =>
            {
                // The server has answered; how long the player takes to pay is his affair.
                Await(BlockerClose);
                paymentManager.Purchase(item);
            }
        );
    }

    /// <summary>
    /// Buys for the game's own currencies. While the shop is closed for a maintenance the player is told, and nobody is
    /// called.
    /// </summary>
    public void PurchaseInternalItem(
        BasePurchaseItem item,
        Action<BasePurchaseItem, string> onOperationComplete,
        bool isNeedShowPopupOnSuccess
    )
    {
        if (IsMaintenanceStartSoon())
        {
            Error.ShowError(Closed);
            return;
        }
        Begin(
            item,
            isOffer: false,
            item.SKU,
            onOperationComplete,
            () =>
            {
                _isNeedShowPopupOnSuccess = isNeedShowPopupOnSuccess;
                if (
                    item is InternalStorePurchaseItem entry
                    && entry.Price.Exists(part => !player.Value.PlayerCurrencies.IsHave(part.ItemId, part.ItemCount))
                )
                {
                    End(item, "error_no_money");
                    return;
                }
                var wait = Await(BlockerClose);
                remoteCommunication.InvokeEvent(
                    RemoteEventName.buy_in_game_item,
                    new InternalPurchaseRequestDto { Key_code = item.ItemId },
                    reply =>
                    {
                        if (wait == _wait)
                            OnInternalPurchaseServerResponse(reply);
                    }
                );
            }
        );
    }

    void OnInternalPurchaseServerResponse(RemoteModel reply)
    {
        var item = _processedItem;
        bool isBought = reply.Error == ServerError.OK;
        End(item, isBought ? null : reply.Error);
        if (!isBought)
            return;
        if (reply is BuyStoreModel bought)
            ShowBought(item, bought.RewardContainer);
        OnPurchaseSuccess?.Invoke();
    }

    void ShowBought(BasePurchaseItem item, BaseRewardContainer bought)
    {
        bool isWorthAScreen =
            bought?.GetRewardsFromSource() is { Count: > 0 }
            || bought is { RewardType: RewardsType.EventPurchase } && bought.GetRewards() is { Count: > 0 };
        if (_isNeedShowPopupOnSuccess && isWorthAScreen)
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

    // ---- how a purchase for real money goes on ----

    void PurchaseSuccess(string orderId, string receiptId, string productId, TransactionStatusModel result)
    {
        StopWaiting();
        _onOperationComplete?.Invoke(_processedItem, result.Error == ServerError.OK ? null : result.Error);
        SendStatistic(result.ProductId, orderId, receiptId);
        OnPurchaseSuccess?.Invoke();
    }

    void PurchaseError(string error) => End(_processedItem, error);

    /// <summary>Nobody has to wait here: what was bought is there or comes later.</summary>
    void BlockerClose()
    {
        StopWaiting();
        _onOperationComplete?.Invoke(_processedItem, "");
    }

    /// <summary>The answer was lost with the connection, and the player must be able to leave the shop.</summary>
    void Reconnected(FastReconnectCompleteSignal signal)
    {
        if (IsPurchaseInProgress.Value)
            BlockerClose();
    }

    void SendStatistic(string id, string orderId, string receiptId)
    {
        // An offer that was delivered has already left the shop.
        var item = _processedItem;
        if (item?.SKU != id)
            shopStorage.TryGetByProductId(id, out item);
        if (item is ExternalStorePurchaseItem { ProductData: { } product })
            VantorLog.PrecreatedLogs.SendRealCurrencyPayment(
                orderId,
                receiptId,
                (double)product.PriceDecimal,
                product.PriceDecimal,
                item.SKU,
                product.Currency
            );
    }

    /// <summary>The server has delivered what was bought, or tells why not.</summary>
    public void PurchaseComplete(PurchaseResponseDto response)
    {
        if (response.Error != ServerError.OK)
        {
            Error.ShowError(response.Error);
            return;
        }
        var container = response.RewardContainer;
        string productId = container?.GetProductId() is { Length: > 0 } named ? named : response.ProductId;
        // It may come late, when something else is on its way.
        if (_processedItem != null && _processedItem.SKU == productId)
            _onOperationComplete?.Invoke(_processedItem, null);
        if (container == null)
            return;
        if (response.Transaction is { Length: > 0 } payment && !_delivered.Add(payment))
            return;
        shopStorage.TryGetByProductId(productId, out var bought);
        rewardModel.AddRewards(
            ContainerFor(bought, container),
            Localization.Text("shop_screen.successful_purchase"),
            isNeedCreateFlyItems: false
        );
    }

    /// <summary>Premium accounts and offers are handed over in a window of their own.</summary>
    static BaseRewardContainer ContainerFor(BasePurchaseItem bought, BaseRewardContainer container)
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
}
