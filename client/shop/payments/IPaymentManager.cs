namespace Korvo.Payment;

using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Remote;

/// <summary>
/// Takes real money, through one outside service or another. Whatever fails is told by an event, where an empty error
/// means that all is well.
/// </summary>
public interface IPaymentManager : IDisposable
{
    [Unused]
    bool IsEnable { get; }

    event Action<List<VantorProduct>, string> OnInited;
    event Action<List<VantorProduct>, string> OnAdditionalProductsReceived;

    /// <summary>With the ids of order, receipt and product.</summary>
    event Action<string, string, string, TransactionStatusModel> OnPurchaseSuccess;
    event Action<string> OnPurchaseError;

    /// <summary>
    /// The purchase has left the game's hands: nobody needs to wait, and the goods come by themselves.
    /// </summary>
    event Action OnNeedBlockerClose;

    void Init(PremiumStore product);
    void GetAdditionalProducts(List<PremiumStore> products);
    void Purchase(ExternalStorePurchaseItem purchaseItem);

    /// <summary>Takes up what an earlier run has left unfinished.</summary>
    void CompletePurchases();

    /// <summary>
    /// For services that can be exchanged: how to take all handlers off, and how to put them on again.
    /// </summary>
    void SetOnPaymentManagerUpdate(Action onUnsubscribe, Action onSubscribe);
    bool IsNeedShowWaiter(BasePurchaseItem purchaseItem);

    /// <summary>The server tells how a payment has ended.</summary>
    void PurchaseResponse(TransactionStatusModel result);
}

/// <summary>One of the services between which <see cref="PaymentManagerMobile"/> can change.</summary>
public interface IPaymentManagerMobile : IPaymentManager;
