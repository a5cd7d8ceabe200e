namespace Korvo.Payment;

using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Remote;

/// <summary>
/// A service that sells products for real money. If an event has an error as its value, an empty text means success.
/// </summary>
public interface IPaymentManager : IDisposable
{
    [Unused]
    bool IsEnable { get; }

    event Action<List<VantorProduct>, string> OnInited;
    event Action<List<VantorProduct>, string> OnAdditionalProductsReceived;

    /// <summary>Raised with the order id, the receipt id and the product id.</summary>
    event Action<string, string, string, TransactionStatusModel> OnPurchaseSuccess;
    event Action<string> OnPurchaseError;

    /// <summary>
    /// Raised when the game no longer has to wait for the purchase: the player pays outside the game, or the goods will
    /// be delivered automatically.
    /// </summary>
    event Action OnNeedBlockerClose;

    void Init(PremiumStore product);
    void GetAdditionalProducts(List<PremiumStore> products);
    void Purchase(ExternalStorePurchaseItem purchaseItem);

    /// <summary>Completes purchases that an earlier run of the game has left unfinished.</summary>
    void CompletePurchases();

    /// <summary>
    /// Sets callbacks that remove and add all event handlers. Needed by services that can switch to another service.
    /// </summary>
    void SetOnPaymentManagerUpdate(Action onUnsubscribe, Action onSubscribe);
    bool IsNeedShowWaiter(BasePurchaseItem purchaseItem);

    /// <summary>Handles the server's message about the result of a payment.</summary>
    void PurchaseResponse(TransactionStatusModel result);
}

/// <summary>A service to which <see cref="PaymentManagerMobile"/> can switch.</summary>
public interface IPaymentManagerMobile : IPaymentManager;
