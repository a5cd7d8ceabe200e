/*
 * Takes a purchase from the catalogue to the delivery, between the store, the saved transactions
 * and the game server. Purchase opens a transaction first and asks the store for payment only if
 * that succeeds. The store reports the payment through its event, then RequestDelivery saves the
 * store's id and asks the server to deliver. The result comes as a reply or through
 * PurchaseResponse, and HandleResult confirms the purchase or leaves it open. CompletePurchases
 * sends paid purchases down the same path again, so it needs a connected store with its products
 * loaded.
 */
namespace Korvo.Payment;

using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Logging;
using Korvo.Net;
using Korvo.Remote;

/// <summary>
/// Sells products through an app store. A paid purchase stays open in the store until the server has delivered it, even
/// if the game is restarted in between.
/// </summary>
[Unused]
public sealed class PaymentManagerStore : IPaymentManagerMobile
{
    /// <summary>Errors after which the server will never deliver the purchase.</summary>
    static readonly string[] FinalErrors = ["error_transaction_cancelled", "error_transaction_not_found"];

    readonly StorePaymentManagerStatic _store;
    readonly RemoteCommunication _remoteCommunication;
    readonly PaymentTransactionStorage _paymentTransactionStorage;
    readonly string _storeType;

    /// <summary>The SKUs in the game's shop, by the store's product id.</summary>
    readonly Dictionary<string, string> _shopKeys = [];

    /// <summary>Products that are paid for but not delivered yet, by transaction id.</summary>
    readonly Dictionary<string, StoreProduct> _undeliveredProducts = [];

    /// <param name="storeType">"GOOGLE", "APPLE", "EDITOR" or "UNKNOWN".</param>
    public PaymentManagerStore(
        StorePaymentManagerStatic store,
        RemoteCommunication remoteCommunication,
        PaymentTransactionStorage paymentTransactionStorage,
        string storeType = "UNKNOWN"
    )
    {
        _store = store;
        _remoteCommunication = remoteCommunication;
        _paymentTransactionStorage = paymentTransactionStorage;
        _storeType = storeType;
        // The store object outlives this manager, so Dispose must remove the same three handlers.
        // Otherwise a disposed manager would go on reacting to purchases next to its successor.
        store.OnInited += PaymentManagerOnInited;
        store.OnAdditionalProductsReceived += PaymentManagerOnGetAdditionalProducts;
        store.OnPurchaseCompleted += PaymentManagerOnPurchaseCompleted;
    }

    public event Action<List<VantorProduct>, string> OnInited;
    public event Action<List<VantorProduct>, string> OnAdditionalProductsReceived;
    /// <summary>
    /// The strings are the store's transaction id, the receipt and the store's product id, in this
    /// order.
    /// </summary>
    public event Action<string, string, string, TransactionStatusModel> OnPurchaseSuccess;
    /// <summary>
    /// The value can be a message key, the name of a StorePurchaseFailure or an error from the
    /// server.
    /// </summary>
    public event Action<string> OnPurchaseError;
    public event Action OnNeedBlockerClose;

    public bool IsEnable => _store.IsEnable;

    public void Dispose()
    {
        Log("Store Dispose");
        _store.OnInited -= PaymentManagerOnInited;
        _store.OnAdditionalProductsReceived -= PaymentManagerOnGetAdditionalProducts;
        _store.OnPurchaseCompleted -= PaymentManagerOnPurchaseCompleted;
    }

    public void SetOnPaymentManagerUpdate(Action onUnsubscribe, Action onSubscribe) { }

    public bool IsNeedShowWaiter(BasePurchaseItem purchaseItem) => true;

    // ---- the catalogue ----

    public void Init(PremiumStore product)
    {
        var ids = new Dictionary<string, string>();
        if (!string.IsNullOrEmpty(product.AppleKey))
            ids["AppleAppStore"] = product.AppleKey;
        if (!string.IsNullOrEmpty(product.GoogleKey))
            ids["GooglePlay"] = product.GoogleKey;
        _store.Init(product.StoreKey, ids);
    }

    public void GetAdditionalProducts(List<PremiumStore> products)
    {
        if (!IsEnable)
        {
            Log("Payments don't available");
            return;
        }

        // Controller is null until the store is connected, so the check above must come first.
        // Clearing the list keeps products of an earlier request out of the next result.
        _store.Controller.Products.Clear();
        _shopKeys.Clear();
        foreach (var product in products)
        {
            Log($"Product ({product.StoreKey})");
            if (string.IsNullOrEmpty(product.GoogleKey))
                continue;

            // The first product with a key wins. If A and B both have the key "k", the store is
            // asked for "k" once, and a delivery of "k" is reported as A.
            bool isNew = _shopKeys.TryAdd(product.GoogleKey, product.StoreKey);
            if (isNew)
                Log($"Request product ({product.StoreKey}: {product.GoogleKey})");
            else
                Log($"Product {product.StoreKey}: {product.GoogleKey} already in request list");
        }

        // With nothing to request, the store is not asked. The listeners still get their event,
        // with an empty list and no error.
        if (_shopKeys.Count == 0)
            PaymentManagerOnGetAdditionalProducts(error: null);
        else
            _store.GetAdditionalProducts(_shopKeys.Keys);
    }

    void PaymentManagerOnInited(string error) => OnInited?.Invoke(GetProducts(error), error);

    void PaymentManagerOnGetAdditionalProducts(string error) =>
        OnAdditionalProductsReceived?.Invoke(GetProducts(error), error);

    /// <summary>
    /// After an error, the list is empty and Controller is not touched, because it is null when the
    /// connection has failed.
    /// </summary>
    List<VantorProduct> GetProducts(string error) =>
        string.IsNullOrEmpty(error)
            ? [.. _store.Controller.Products.Select(product => (VantorProductStore)product)]
            : [];

    // ---- buying ----

    public void Purchase(ExternalStorePurchaseItem purchaseItem) =>
        _paymentTransactionStorage.OpenPaymentTransaction(
            _storeType,
            itemType: purchaseItem.IsOffer ? "OFFER" : "PURCHASE",
            itemId: purchaseItem.ItemId,
            sku: purchaseItem.CurrentPlatformKey,
            offerUuid: purchaseItem.Uid,
            steamId: "",
            itemName: "",
            _ => _store.Purchase(purchaseItem.CurrentPlatformKey),
            _ => OnPurchaseError?.Invoke("message.open_transaction_error")
        );

    void PaymentManagerOnPurchaseCompleted(StoreProduct product, bool isSuccess, StorePurchaseFailure reason)
    {
        string transactionId = _paymentTransactionStorage.FindTransaction(product.StoreSpecificId);
        Log("Payment On Purchase Complete with transaction: " + transactionId);
        if (isSuccess)
        {
            // This also runs without a transaction. RequestDelivery then raises the error, and the
            // blocker is closed all the same.
            RequestDelivery(product, transactionId);
            OnNeedBlockerClose?.Invoke();
            return;
        }

        if (transactionId != "")
            _paymentTransactionStorage.CancelTransaction(transactionId);
        // Listeners get the name of the enum value, such as "UserCancelled", even if there was no
        // transaction to cancel.
        OnPurchaseError?.Invoke(reason.ToString());
    }

    public void CompletePurchases()
    {
        if (!IsEnable)
        {
            Log("Payments doesn't available");
            return;
        }

        Log("Store CompletePurchases");
        // A receipt marks a product as paid but not delivered. The copy is needed because
        // RequestDelivery can raise an event, and a listener that reloads the catalogue would
        // change the list during the loop.
        foreach (var product in _store.Controller.Products.Where(product => product.HasReceipt).ToList())
        {
            Log("Try to complete purchase: " + product.StoreSpecificId);
            string transactionId = _paymentTransactionStorage.FindTransaction(product.StoreSpecificId);
            if (transactionId == "")
                Log($"Transaction id for {product.StoreSpecificId} not found");
            RequestDelivery(product, transactionId); // Without a transaction, only reports an error.
        }
    }

    // ---- delivery ----

    /// <summary>
    /// Asks the server to deliver the purchase. If there is no transaction for it, the purchase stays open in the
    /// store.
    /// </summary>
    void RequestDelivery(StoreProduct product, string transactionId)
    {
        if (transactionId == "")
        {
            OnPurchaseError?.Invoke("error_transaction_not_found");
            return;
        }

        var record = _paymentTransactionStorage.FindTransactionById(transactionId);
        // PurchaseResponse only accepts results for records with this id, so it is set and saved
        // before the request is sent.
        record.PlatformTransactionId = product.TransactionId;
        _paymentTransactionStorage.Save();
        // HandleResult ignores transactions that are not in here, so the entry must exist before a
        // reply can arrive. A repeated request overwrites the entry instead of failing.
        _undeliveredProducts[transactionId] = product;

        // Null if the product is not in the current catalogue; the delivery is requested anyway.
        string shopKey = _shopKeys.GetValueOrDefault(product.StoreSpecificId);
        _remoteCommunication.InvokeEvent(
            RemoteEventName.process_transaction,
            new ProcessTransactionModel { TransactionId = transactionId },
            reply =>
                HandleResult(
                    new()
                    {
                        ID = reply.ID,
                        Error = reply.Error,
                        TransactionId = transactionId,
                        ProductId = shopKey,
                    }
                )
        );
    }

    public void PurchaseResponse(TransactionStatusModel result)
    {
        // Results for transactions that are not in the storage are dropped without an event.
        if (_paymentTransactionStorage.FindTransactionById(result.TransactionId) is not { } record)
            return;
        if (string.IsNullOrEmpty(record.PlatformTransactionId))
            VantorLog.LogError(LogCategory.PAYMENT, $"Transaction {result.TransactionId} have no platform transaction");
        else
            HandleResult(result);
    }

    /// <summary>
    /// Ends a purchase. Ignores the second call for the same purchase, because the server may report the result in a
    /// reply and in a separate message.
    /// </summary>
    void HandleResult(TransactionStatusModel result)
    {
        // The entry is removed before any event is raised, so a listener that causes a second call
        // finds nothing to end.
        if (!_undeliveredProducts.Remove(result.TransactionId, out var product))
            return;
        if (result.Error == ServerError.OK)
        {
            Finish(product, result.TransactionId, "success");
            OnPurchaseSuccess?.Invoke(product.TransactionId, product.Receipt, product.StoreSpecificId, result);
            return;
        }

        // These purchases are confirmed although nothing was delivered. Otherwise the store would
        // keep them open, and CompletePurchases would request them again in vain.
        if (FinalErrors.Contains(result.Error))
        {
            Finish(product, result.TransactionId, result.Error);
        }
        else if (_paymentTransactionStorage.FindTransactionById(result.TransactionId) is { } record)
        {
            // The next start of the game tries to deliver the purchase again. Until then, the player can buy other
            // products.
            record.TryCount++;
            record.IsWaitingForPayment = false;
            /// <summary>
            /// The record stays in the storage and the purchase stays unconfirmed, because
            /// CompletePurchases needs both to try again. Until then, further results for this
            /// transaction are ignored, as its entry is gone.
            /// </summary>
            _paymentTransactionStorage.Save();
        }
        OnPurchaseError?.Invoke(result.Error);
    }

    void Finish(StoreProduct product, string transactionId, string status)
    {
        // The store comes first. If the game stopped after closing the transaction but before
        // confirming, the store would still hold a paid purchase for which no transaction can be
        // found.
        _store.ConfirmPendingPurchase(product);
        _paymentTransactionStorage.CloseTransaction(transactionId, status);
    }

    static void Log(string message) => VantorLog.Log(LogCategory.PAYMENT, message);
}
