namespace Korvo.Payment;

using System.Globalization;
using Korvo.Core;
using Korvo.Engine;
using Korvo.ErrorService;
using Korvo.Game.DTO;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;

/// <summary>
/// Sells products through the web shop. The game server provides the access token. It also delivers the goods when the
/// web shop has received the payment.
/// </summary>
public class PaymentManagerXSolla(
    IWebShop webShop,
    RemoteCommunication remoteCommunication,
    HostController hostController,
    PaymentTransactionStorage paymentTransactionStorage
) : IPaymentManagerMobile
{
    // In seconds. The time is multiplied before each wait, so the first one takes 2 seconds.
    const int RETRY_TOKEN_MIN_TIME = 1;
    const int RETRY_TOKEN_MAX_TIME = 64;
    const int RETRY_TOKEN_STEP_TIME_INCREMENT = 2;
    const string StoreType = "XSOLLA";

    /// <summary>Not translated, because the server never sends a successful reply without a token.</summary>
    const string NoTokenError = "Some error with Xsolla";

    /// <summary>The seconds after which a missing reply is treated as lost.</summary>
    const double ReplyTimeout = 30;

    /// <summary>All timers that are running. A restart of the game ends them.</summary>
    readonly List<IDisposable> _timers = [];
    int _currentRetryTime = RETRY_TOKEN_MIN_TIME;
    bool _isDisposed;

    /// <summary>The transaction of the last purchase; empty if the purchase has failed or was cancelled.</summary>
    string _lastTransactionId = "";
    WebShopCatalogue _packageItems;

    /// <summary>
    /// The language in which the products were requested. The prices are formatted for this language.
    /// </summary>
    DeviceLanguage? _packageLanguage;

    public event Action<List<VantorProduct>, string> OnInited;
    public event Action<List<VantorProduct>, string> OnAdditionalProductsReceived;
    public event Action<string, string, string, TransactionStatusModel> OnPurchaseSuccess;
    public event Action<string> OnPurchaseError;
    public event Action OnNeedBlockerClose;

    [Unused]
    public bool IsEnable => false;

    public void Dispose()
    {
        _isDisposed = true;
        _timers.ForEach(timer => timer.Dispose());
    }

    public virtual bool IsNeedShowWaiter(BasePurchaseItem purchaseItem) => true;

    public void CompletePurchases() { }

    public void SetOnPaymentManagerUpdate(Action onUnsubscribe, Action onSubscribe) { }

    // ---- the access token ----

    public XSollaCustomParameters GetCustomParameters(
        string internalTransactionId,
        string product,
        string isOffer,
        string offerUuid
    ) =>
        new()
        {
            ServerType = "META",
            ServerId = hostController.CurrentConnectData?.Realm?.AppId,
            IsOffer = isOffer,
            OfferUuid = offerUuid,
            ProductId = product,
            internalTransactionId = internalTransactionId,
        };

    /// <summary>
    /// Requests a token. After an error or a timeout, sends the request again, without a limit. So a payment page may
    /// open late. Until then, its open transaction prevents other purchases for real money.
    /// </summary>
    /// <param name="onFail">Called if the reply contains no token.</param>
    public void UpdateToken(XSollaCustomParameters customParameters, Action onComplete, Action<string> onFail)
    {
        if (_isDisposed)
            return;

        Log("Update xsolla token");
        var timeout = StartTimer(ReplyTimeout, () => TryAgain("no answer"));
        remoteCommunication.InvokeEvent(
            RemoteEventName.xsolla_token,
            new XSollaTokenDTO(customParameters),
            reply =>
            {
                bool isInTime = _timers.Remove(timeout);
                if (!isInTime)
                    return; // After the timeout, a new request was sent.
                timeout.Dispose();

                if (reply.Error != ServerError.OK)
                {
                    TryAgain(reply.Error);
                }
                else if (reply is XsollaTokenModel token)
                {
                    Log("Token received Success");
                    _currentRetryTime = RETRY_TOKEN_MIN_TIME;
                    Secrets.Add(token.Token);
                    webShop.SetAccess(token.Token, token.ProjectId, token.IsSandbox);
                    onComplete();
                }
                else
                {
                    onFail(NoTokenError);
                }
            }
        );

        void TryAgain(string error)
        {
            VantorLog.LogError(LogCategory.PAYMENT, "Token received error: " + error);
            _currentRetryTime = Math.Clamp(
                _currentRetryTime * RETRY_TOKEN_STEP_TIME_INCREMENT,
                RETRY_TOKEN_MIN_TIME,
                RETRY_TOKEN_MAX_TIME
            );
            StartTimer(_currentRetryTime, () => UpdateToken(customParameters, onComplete, onFail));
        }
    }

    IDisposable StartTimer(double seconds, Action action)
    {
        IDisposable timer = null;
        timer = Clock.After(
            seconds,
            () =>
            {
                _timers.Remove(timer);
                action();
            },
            unscaled: true
        );
        _timers.Add(timer);
        return timer;
    }

    // ---- the catalogue ----

    public void Init(PremiumStore product)
    {
        Log("Store initialized success");
        OnInited?.Invoke([], null);
    }

    /// <summary>Requests the products from the web shop. They are stored until the language changes.</summary>
    /// <param name="products">Not used, because the web shop sends all of its products.</param>
    public void GetAdditionalProducts(List<PremiumStore> products)
    {
        var language = Localization.CurrentLanguage?.Language;
        if (_packageItems != null && _packageLanguage == language)
        {
            ItemsReceivedSuccess(_packageItems);
            return;
        }

        var noPurchase = GetCustomParameters(internalTransactionId: "", product: "", isOffer: "0", offerUuid: "");
        UpdateToken(noPurchase, RequestPackages, OnNoToken);

        void RequestPackages()
        {
            Log("Try to get packages list");
            webShop.GetPackages(
                limit: 50, // more than the shop has
                offset: 0,
                locale: null, // the language of the player's account
                hostController.CurrentConnectData?.Host?.CountryCode,
                catalogue =>
                {
                    _packageLanguage = language;
                    OnPackagesRequestSuccess(catalogue);
                },
                OnPackageRequestError
            );
        }

        void OnNoToken(string error)
        {
            Error.ShowError(error);
            OnAdditionalProductsReceived?.Invoke(GetKnownProducts(), error);
        }
    }

    void OnPackagesRequestSuccess(WebShopCatalogue catalogue)
    {
        Log("Store products received success");
        _packageItems = catalogue;
        ItemsReceivedSuccess(catalogue);
    }

    void OnPackageRequestError(WebShopError error)
    {
        VantorLog.LogError(LogCategory.PAYMENT, $"Error message on products received: {error}");
        OnAdditionalProductsReceived?.Invoke(GetKnownProducts(), $"{error}");
    }

    void ItemsReceivedSuccess(WebShopCatalogue catalogue)
    {
        Log(
            "Store UpdateXSollaProducts: "
                + string.Concat(
                    catalogue.Items.Select(item =>
                        $"{item.Sku} ({(item.Price == null ? "" : $"{item.Price.Amount} {item.Price.Currency}")}); "
                    )
                )
        );
        OnAdditionalProductsReceived?.Invoke(GetKnownProducts(), null);
    }

    /// <summary>Empty until the web shop has sent its products.</summary>
    List<VantorProduct> GetKnownProducts() =>
        [.. (_packageItems?.Items ?? []).Select(item => (VantorProductXSolla)item)];

    // ---- buying ----

    public virtual void Purchase(ExternalStorePurchaseItem purchaseItem) =>
        paymentTransactionStorage.OpenPaymentTransaction(
            StoreType,
            itemType: purchaseItem.IsOffer ? "OFFER" : "PURCHASE",
            itemId: purchaseItem.ItemId,
            sku: purchaseItem.CurrentPlatformKey,
            offerUuid: purchaseItem.Uid, // Null, except for offers.
            steamId: "",
            itemName: "",
            transaction => OnTransactionOpened(purchaseItem, transaction),
            _ => OnPurchaseError?.Invoke("message.open_transaction_error")
        );

    void OnTransactionOpened(ExternalStorePurchaseItem purchaseItem, string transaction)
    {
        _lastTransactionId = transaction;
        var parameters = GetCustomParameters(
            transaction,
            purchaseItem.ItemId,
            isOffer: purchaseItem.IsOffer ? "1" : "0",
            offerUuid: purchaseItem.Uid ?? ""
        );
        UpdateToken(parameters, OpenPaymentPage, OnNoToken);

        void OpenPaymentPage()
        {
            Log("Try to purchase " + purchaseItem.XSollaKey);
            PurchaseForRealMoney(purchaseItem.XSollaKey, purchaseItem.ItemId);
        }

        void OnNoToken(string error)
        {
            OnPurchaseError?.Invoke(error);
            CancelLastTransaction();
        }
    }

    /// <param name="itemSKU">The product's key in the web shop.</param>
    /// <param name="productId">Its key in the game.</param>
    void PurchaseForRealMoney(string itemSKU, string productId)
    {
        string transaction = _lastTransactionId;
        bool hasEnded = false;
        webShop.Purchase(
            itemSKU,
            order =>
            {
                hasEnded = true;
                PurchaseSuccess(itemSKU, productId, order.Id.ToString(CultureInfo.InvariantCulture));
            },
            error =>
            {
                hasEnded = true;
                VantorLog.LogError(LogCategory.PAYMENT, $"Error on product purchase {error.Type}: {error}");
                if (IsLastPurchase())
                    PurchaseError($"{error}");
            },
            isClosedByPlayer =>
            {
                // After a payment or an error, closing the page is no cancellation.
                if (isClosedByPlayer && !hasEnded && IsLastPurchase())
                    InAppBrowserOnCloseEvent();
            }
        );
        StartTimer(1, RaiseNeedBlockerClose); // The player can continue in the game while he pays.

        // The server may already have ended this purchase, so that the player could begin the next one.
        bool IsLastPurchase() => transaction == _lastTransactionId;
    }

    protected void RaiseNeedBlockerClose() => OnNeedBlockerClose?.Invoke();

    /// <summary>Reports a payment. The transaction stays open until the server has delivered the goods.</summary>
    /// <param name="itemId">The product's key in the web shop.</param>
    void PurchaseSuccess(string itemId, string productId, string orderId)
    {
        const string receiptId = ""; // Only app stores have receipts.
        Log("PurchaseSuccess " + itemId);
        OnPurchaseSuccess?.Invoke(orderId, receiptId, itemId, new() { ProductId = productId, Error = ServerError.OK });
    }

    void PurchaseError(string error)
    {
        Log("Purchase error: " + error);
        OnPurchaseError?.Invoke(error);
        CloseLastTransaction(error);
    }

    void InAppBrowserOnCloseEvent()
    {
        Log("InAppBrowserOnCloseEvent");
        OnPurchaseError?.Invoke("cancel");
        CancelLastTransaction();
    }

    /// <summary>Removes the transaction only on this device.</summary>
    void CloseLastTransaction(string status)
    {
        paymentTransactionStorage.CloseTransaction(_lastTransactionId, status);
        _lastTransactionId = "";
    }

    /// <summary>Also cancels the transaction on the server.</summary>
    void CancelLastTransaction()
    {
        paymentTransactionStorage.CancelTransaction(_lastTransactionId);
        _lastTransactionId = "";
    }

    public void PurchaseResponse(TransactionStatusModel result)
    {
        if (paymentTransactionStorage.IsKnown(result.TransactionId))
            paymentTransactionStorage.CloseTransaction(
                result.TransactionId,
                result.Error == ServerError.OK ? "success" : result.Error
            );
    }

    static void Log(string message) => VantorLog.Log(LogCategory.PAYMENT, message);
}
