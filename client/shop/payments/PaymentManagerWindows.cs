/*
 * Builds the product list from the server's records and leaves the payment itself to a page
 * outside the game. Init and GetAdditionalProducts raise their events before they return, so
 * handlers must be attached first. Purchase opens the page and releases the waiting shop at once,
 * without learning how the payment ends.
 */
namespace Korvo.Payment;

using Korvo.Core;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Net;
using Korvo.Remote;
using Korvo.Settings;

/// <summary>
/// Lists the products with the web shop's prices, but sells them on the web platform's store page. Not in use: desktops
/// have <see cref="PaymentManagerXSollaWindows"/>, which also sells offers.
/// </summary>
[Unused]
public sealed class PaymentManagerWindows(
    HostController hostController,
    SpecialReactiveProperty<GameConfig> gameConfig,
    MetaServerToken metaServerToken
) : IPaymentManager
{
    public event Action<List<VantorProduct>, string> OnInited;
    public event Action<List<VantorProduct>, string> OnAdditionalProductsReceived;
    public event Action OnNeedBlockerClose;
    /// <summary>
    /// Handlers for the result of a purchase are dropped, because this class does not raise these
    /// events.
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

    public bool IsEnable => true;

    public void Init(PremiumStore product) => OnInited?.Invoke([], "");

    /// <summary>
    /// XsollaPrice is passed on as finished text, so Currency is empty and PriceDecimal keeps its
    /// default of 0.
    /// </summary>
    public void GetAdditionalProducts(List<PremiumStore> products) =>
        OnAdditionalProductsReceived?.Invoke(
            [
                .. products.Select(product => new VantorProductWindows
                {
                    Id = product.XSollaKey,
                    LocalTitle = product.XSollaKey,
                    LocalDescription = product.XSollaKey,
                    Price = product.XsollaPrice,
                    Currency = "",
                }),
            ],
            ""
        );

    /// <summary>
    /// The item is not passed on, so the page does not depend on what was clicked. Connection data
    /// and settings are read at each call, which picks up changes made since the start.
    /// </summary>
    public void Purchase(ExternalStorePurchaseItem purchaseItem)
    {
        PaymentManagerXSollaWindows.OpenStorePage(hostController.CurrentConnectData, metaServerToken, gameConfig.Value);
        OnNeedBlockerClose?.Invoke();
    }

    public bool IsNeedShowWaiter(BasePurchaseItem purchaseItem) => false;

    public void CompletePurchases() { }

    public void SetOnPaymentManagerUpdate(Action onUnsubscribe, Action onSubscribe) { }

    public void PurchaseResponse(TransactionStatusModel result) { }

    public void Dispose() { }
}
