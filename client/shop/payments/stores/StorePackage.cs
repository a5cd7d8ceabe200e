namespace Korvo.Payment;

/// <summary>
/// The functions that the game needs from an app store's library. Each platform has its own implementation.
/// </summary>
[Unused]
public interface IStorePackage
{
    /// <summary>Connects to the store. The listener is called once with the result, in a later frame.</summary>
    /// <param name="storeIds">The product's ids in the different stores, by store name.</param>
    void Initialize(string productId, IReadOnlyDictionary<string, string> storeIds, IStoreListener listener);
}

/// <summary>Receives events from the store's library, always on the main thread.</summary>
[Unused]
public interface IStoreListener
{
    void OnInitialized(IStoreController controller);
    void OnInitializeFailed(StoreInitializeFailure reason, string message);

    /// <summary>Called after a payment. The result tells the store whether the purchase is complete.</summary>
    StorePurchaseResult ProcessPurchase(StoreProduct product);
    void OnPurchaseFailed(StoreProduct product, StorePurchaseFailure reason, string message);
}

/// <summary>A connected store.</summary>
[Unused]
public interface IStoreController
{
    /// <summary>All products that have been requested. The caller may clear the list.</summary>
    List<StoreProduct> Products { get; }
    void FetchAdditionalProducts(
        IReadOnlyCollection<string> ids,
        Action onSuccess,
        Action<StoreInitializeFailure, string> onFail
    );
    void InitiatePurchase(string productId);
    void ConfirmPendingPurchase(StoreProduct product);
}

public enum StorePurchaseResult
{
    Complete,
    Pending,
}

public enum StoreInitializeFailure
{
    PurchasingUnavailable,
    NoProductsAvailable,
    AppNotKnown,
}

public enum StorePurchaseFailure
{
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    Unknown,
}

/// <summary>A product in an app store. It only has a receipt between the payment and the delivery.</summary>
public sealed record StoreProduct(string Id, string StoreSpecificId)
{
    public string Title { get; init; }
    public string Description { get; init; }
    public decimal Price { get; init; }
    public string PriceText { get; init; }
    public string CurrencyCode { get; init; }
    public string Receipt { get; init; }
    public string TransactionId { get; init; }
    public bool HasReceipt => !string.IsNullOrEmpty(Receipt);
}

/// <summary>The implementation for desktops, which have no app store.</summary>
[Unused]
public sealed class NoStorePackage : IStorePackage
{
    public void Initialize(string productId, IReadOnlyDictionary<string, string> storeIds, IStoreListener listener) =>
        Engine.Clock.NextFrame(() =>
            listener.OnInitializeFailed(
                StoreInitializeFailure.PurchasingUnavailable,
                "There is no app store on this platform."
            )
        );
}
