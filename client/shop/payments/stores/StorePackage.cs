namespace Korvo.Payment;

/// <summary>
/// What the game needs of an app store's own package. Each platform that has such a store brings one.
/// </summary>
[Unused]
public interface IStorePackage
{
    /// <summary>Connects to the store. The listener gets one answer, in a later frame.</summary>
    /// <param name="storeIds">What some stores call the product, by the name of the store.</param>
    void Initialize(string productId, IReadOnlyDictionary<string, string> storeIds, IStoreListener listener);
}

/// <summary>Hears from the package, always on the main thread.</summary>
[Unused]
public interface IStoreListener
{
    void OnInitialized(IStoreController controller);
    void OnInitializeFailed(StoreInitializeFailure reason, string message);

    /// <summary>
    /// The player has paid for a product. The answer tells the store whether it may forget the purchase.
    /// </summary>
    StorePurchaseResult ProcessPurchase(StoreProduct product);
    void OnPurchaseFailed(StoreProduct product, StorePurchaseFailure reason, string message);
}

/// <summary>A store that is ready to sell.</summary>
[Unused]
public interface IStoreController
{
    /// <summary>What was asked for so far. The caller may empty it.</summary>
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

/// <summary>A product as an app store knows it. One that is paid for and not delivered has a receipt.</summary>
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

/// <summary>The desktop has no app store.</summary>
[Unused]
public sealed class NoStorePackage : IStorePackage
{
    public void Initialize(string productId, IReadOnlyDictionary<string, string> storeIds, IStoreListener listener) =>
        Engine.Clock.Next(() =>
            listener.OnInitializeFailed(StoreInitializeFailure.PurchasingUnavailable, "There is no app store here.")
        );
}
