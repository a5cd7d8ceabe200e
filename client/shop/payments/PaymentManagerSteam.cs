/*
 * Answers the shop's requests for products from the server's records alone, without calling Steam.
 * Init reports success with an empty list, and GetAdditionalProducts then delivers the priced
 * products. Both raise their event before they return, so handlers must be attached first.
 */
namespace Korvo.Payment;

using Korvo.Core;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Remote;

/// <summary>Lists the products with their prices on Steam, but cannot sell them.</summary>
[Unused]
public sealed class PaymentManagerSteam : IPaymentManager
{
    const string Dollar = "$";

    public event Action<List<VantorProduct>, string> OnInited;
    public event Action<List<VantorProduct>, string> OnAdditionalProductsReceived;
    /// <summary>
    /// The empty accessors drop each handler, because this class has no purchase results to report.
    /// The same holds for the two events below.
    /// </summary>
    event Action<string, string, string, TransactionStatusModel> IPaymentManager.OnPurchaseSuccess
    {
        add { }
        remove { }
    }
    event Action<string> IPaymentManager.OnPurchaseError
    {
        add { }
        remove { }
    }
    event Action IPaymentManager.OnNeedBlockerClose
    {
        add { }
        remove { }
    }

    public bool IsEnable => true;

    public void Init(PremiumStore product) => OnInited?.Invoke([], "");

    public void GetAdditionalProducts(List<PremiumStore> products) =>
        OnAdditionalProductsReceived?.Invoke([.. products.Select(CreateProduct)], "");

    static VantorProductWindows CreateProduct(PremiumStore product)
    {
        // SteamPrice is in hundredths, so 250 becomes 2.5. PriceDecimal and the displayed text
        // both come from this value.
        float price = product.SteamPrice * 0.01f; // A decimal would be formatted as "5.00" instead of "5".
        return new()
        {
            Id = product.SteamKey,
            LocalTitle = product.SteamKey,
            LocalDescription = product.SteamKey,
            PriceDecimal = (decimal)price,
            Price = price.ToString(Localization.Culture) + " " + Dollar,
            Currency = Dollar,
        };
    }

    public void Purchase(ExternalStorePurchaseItem purchaseItem) { }

    public bool IsNeedShowWaiter(BasePurchaseItem purchaseItem) => true;

    public void CompletePurchases() { }

    /// <summary>
    /// The callbacks can be ignored because this class does not switch to another service.
    /// </summary>
    public void SetOnPaymentManagerUpdate(Action onUnsubscribe, Action onSubscribe) { }

    public void PurchaseResponse(TransactionStatusModel result) { }

    public void Dispose() { }
}
