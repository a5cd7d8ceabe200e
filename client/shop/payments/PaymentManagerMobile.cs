namespace Korvo.Payment;

using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Remote;

/// <summary>The payments on phones. They start with the app store, and can switch to the web shop.</summary>
[Unused]
public sealed class PaymentManagerMobile(IPaymentManagerMobile store, IPaymentManagerMobile webShop) : IPaymentManager
{
    readonly IPaymentManagerMobile _paymentManagerStore = store;
    readonly IPaymentManagerMobile _paymentManagerXSolla = webShop;
    IPaymentManagerMobile _currentManager = store;
    Action _onUnsubscribe;
    Action _onSubscribe;

    public bool IsEnable => _currentManager.IsEnable;

    public event Action<List<VantorProduct>, string> OnInited
    {
        add => _currentManager.OnInited += value;
        remove => _currentManager.OnInited -= value;
    }

    public event Action<List<VantorProduct>, string> OnAdditionalProductsReceived
    {
        add => _currentManager.OnAdditionalProductsReceived += value;
        remove => _currentManager.OnAdditionalProductsReceived -= value;
    }

    public event Action<string, string, string, TransactionStatusModel> OnPurchaseSuccess
    {
        add => _currentManager.OnPurchaseSuccess += value;
        remove => _currentManager.OnPurchaseSuccess -= value;
    }

    public event Action<string> OnPurchaseError
    {
        add => _currentManager.OnPurchaseError += value;
        remove => _currentManager.OnPurchaseError -= value;
    }

    public event Action OnNeedBlockerClose
    {
        add => _currentManager.OnNeedBlockerClose += value;
        remove => _currentManager.OnNeedBlockerClose -= value;
    }

    public void ChangeManagerToXsolla() => SwitchTo(_paymentManagerXSolla);

    public void ChangeManagerToStore() => SwitchTo(_paymentManagerStore);

    /// <summary>Switches to the other service. The callbacks let the shop move its event handlers to it.</summary>
    void SwitchTo(IPaymentManagerMobile manager)
    {
        _onUnsubscribe?.Invoke();
        _currentManager = manager;
        _onSubscribe?.Invoke();
    }

    public void SetOnPaymentManagerUpdate(Action onUnsubscribe, Action onSubscribe)
    {
        _onUnsubscribe = onUnsubscribe;
        _onSubscribe = onSubscribe;
    }

    public void Init(PremiumStore product) => _currentManager.Init(product);

    public void GetAdditionalProducts(List<PremiumStore> products) => _currentManager.GetAdditionalProducts(products);

    public void Purchase(ExternalStorePurchaseItem purchaseItem) => _currentManager.Purchase(purchaseItem);

    public void CompletePurchases() => _currentManager.CompletePurchases();

    public bool IsNeedShowWaiter(BasePurchaseItem purchaseItem) => _currentManager.IsNeedShowWaiter(purchaseItem);

    public void PurchaseResponse(TransactionStatusModel result) => _currentManager.PurchaseResponse(result);

    /// <summary>
    /// Disposes both services. Otherwise, the unused one would still handle the app store's events after a restart, and
    /// complete purchases a second time.
    /// </summary>
    public void Dispose()
    {
        _paymentManagerStore.Dispose();
        _paymentManagerXSolla.Dispose();
    }
}
