namespace Korvo.Payment;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Shop.Items;
using Korvo.Net;
using Korvo.Settings;

/// <summary>
/// The payments on desktops. Offers are sold in the web shop, other products on the web platform's store page.
/// </summary>
public sealed class PaymentManagerXSollaWindows(
    IWebShop webShop,
    RemoteCommunication remoteCommunication,
    HostController hostController,
    PaymentTransactionStorage paymentTransactionStorage,
    MetaServerToken metaServerToken,
    SpecialReactiveProperty<GameConfig> gameConfig
) : PaymentManagerXSolla(webShop, remoteCommunication, hostController, paymentTransactionStorage)
{
    readonly HostController _hostController = hostController;

    public override void Purchase(ExternalStorePurchaseItem purchaseItem)
    {
        if (purchaseItem.IsOffer)
        {
            base.Purchase(purchaseItem);
        }
        else
        {
            // The store page sells everything except offers.
            OpenStorePage(_hostController.CurrentConnectData, metaServerToken, gameConfig.Value);
            RaiseNeedBlockerClose();
        }
    }

    /// <summary>Opens the store page. The player must select the product there again.</summary>
    internal static void OpenStorePage(ConnectData connection, MetaServerToken token, GameConfig config) =>
        Device.OpenUrl(
            PlatformLink.CreateLink(connection, token.Token, config.PlatformStoreRedirectPath ?? "", config)
        );

    public override bool IsNeedShowWaiter(BasePurchaseItem purchaseItem) =>
        purchaseItem is ExternalStorePurchaseItem { IsOffer: true };
}
