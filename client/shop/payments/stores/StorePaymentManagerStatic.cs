namespace Korvo.Payment;

using Korvo.Logging;

/// <summary>
/// The listener of the app store's library. The library allows only one per process, so this object is not replaced
/// after a restart of the game.
/// </summary>
/// <param name="package">The library of the platform's app store.</param>
[Unused]
public sealed class StorePaymentManagerStatic(IStorePackage package) : IStoreListener
{
    const string NotAvailable = "Payments don't available";

    static StorePaymentManagerStatic _instance;

    /// <summary>Whether the attempt to connect has ended, with or without success. It is not repeated.</summary>
    bool _isInited;

    public static StorePaymentManagerStatic Instance => _instance ??= new(new NoStorePackage());

    /// <summary>
    /// Raised when the store is connected or the attempt has failed. The value is the error, or null after success.
    /// </summary>
    public event Action<string> OnInited;

    /// <summary>Raised when the store has replied. The value is the error, or null after success.</summary>
    public event Action<string> OnAdditionalProductsReceived;

    /// <summary>
    /// Raised at the end of a purchase. The flag is true if the player has paid. Otherwise, the last value is the
    /// reason.
    /// </summary>
    public event Action<StoreProduct, bool, StorePurchaseFailure> OnPurchaseCompleted;

    /// <summary>Null until the store is connected.</summary>
    public IStoreController Controller { get; private set; }
    public bool IsEnable => Controller != null;

    /// <summary>
    /// Connects to the store. If an earlier attempt has ended, only raises <see cref="OnInited"/> again, with its
    /// result.
    /// </summary>
    public void Init(string storeKey, IReadOnlyDictionary<string, string> ids)
    {
        if (_isInited && IsEnable)
        {
            OnInitialized(Controller);
        }
        else if (_isInited)
        {
            OnInitializeFailed(StoreInitializeFailure.PurchasingUnavailable, "");
        }
        else
        {
            Log("Store Init");
            Log($"Request product ({storeKey}, {string.Join(", ", ids.Select(id => $"{id.Key}: {id.Value}"))})");
            package.Initialize(storeKey, ids, this);
        }
    }

    public void OnInitialized(IStoreController controller)
    {
        Log(
            "Store OnInitialized: "
                + string.Concat(controller.Products.Select(product => $"{product.Id} {product.StoreSpecificId}; "))
        );
        _isInited = true;
        Controller = controller;
        OnInited?.Invoke(null); // no error
    }

    public void OnInitializeFailed(StoreInitializeFailure reason, string message)
    {
        Log($"Store OnInitializeFailed: {reason} ({message})");
        _isInited = true;
        OnInited?.Invoke(reason.ToString());
    }

    public void GetAdditionalProducts(IReadOnlyCollection<string> ids)
    {
        if (IsAvailable())
            Controller.FetchAdditionalProducts(ids, AdditionalProductsReceiveSuccess, AdditionalProductsReceiveFail);
    }

    void AdditionalProductsReceiveSuccess()
    {
        Log(
            "Store OnAdditionalProductsReceiveSuccess: "
                + string.Concat(
                    Controller.Products.Select(product =>
                        $"{product.Id} {product.StoreSpecificId}; {product.Price}; {product.PriceText}; {product.CurrencyCode} "
                    )
                )
        );
        OnAdditionalProductsReceived?.Invoke(null); // no error
    }

    void AdditionalProductsReceiveFail(StoreInitializeFailure reason, string message)
    {
        Log($"Store AdditionalProductsReceiveFail: {reason}");
        OnAdditionalProductsReceived?.Invoke(reason.ToString());
    }

    public void Purchase(string id)
    {
        if (!IsAvailable())
            return;
        Log("Store Purchase: " + id);
        Controller.InitiatePurchase(id);
    }

    public void ConfirmPendingPurchase(StoreProduct product)
    {
        if (!IsAvailable())
            return;
        Log($"Confirm pending purchase: {product.Id} {product.TransactionId}");
        Controller.ConfirmPendingPurchase(product);
    }

    /// <summary>Keeps the purchase open in the store until the server has delivered it.</summary>
    public StorePurchaseResult ProcessPurchase(StoreProduct product)
    {
        Log($"Store PurchaseProcessingResult: {product.StoreSpecificId}");
        // After a success, the reason is not used.
        OnPurchaseCompleted?.Invoke(product, true, StorePurchaseFailure.Unknown);
        return StorePurchaseResult.Pending;
    }

    public void OnPurchaseFailed(StoreProduct product, StorePurchaseFailure reason, string message)
    {
        Log(
            $"Store OnPurchaseFailed: {message}, {reason}, ({product.Id}, {product.TransactionId}, {product.StoreSpecificId})"
        );

        // A duplicate does not count as a failure, so it neither cancels the transaction nor shows an error.
        if (reason != StorePurchaseFailure.DuplicateTransaction)
            OnPurchaseCompleted?.Invoke(product, false, reason);
    }

    // No purchase waits for a store that is not connected, because the shop then has none of its products.
    bool IsAvailable()
    {
        if (!IsEnable)
            Log(NotAvailable);
        return IsEnable;
    }

    static void Log(string message) => VantorLog.Log(LogCategory.PAYMENT, message);
}
