namespace Korvo.App;

using Korvo.Game.InGameEvents;
using Korvo.Game.Player;
using Korvo.Game.Shop;
using Korvo.Game.Shop.Items;
using Korvo.Payment;
using Korvo.PlatformEventService;

/// <summary>The project's services for the shop, its payments and its offers.</summary>
sealed class ShopServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(50, c => c.Bind<PurchaseItemFactory>());
        order.At(89, c => c.Bind<ShopStorage>());
        order.At(91, c => c.Bind<PremiumStorage>());
        order.At(110, c => c.Bind<PersonalStoreReferncesStorage>().WithInterfaces());
        order.At(112, c => c.Bind<PremiumServiceContext>());
        order.At(113, c => c.Bind<PremiumService>().WithInterfaces());
        order.At(114, c => c.Bind<SuperPremiumService>().WithInterfaces());
        order.At(117, c => c.Bind<PlatformEventController>().WithInterfaces());
        order.At(118, c => c.Bind<InGameEventsStorage>().WithInterfaces());
        order.At(124, c => c.Bind<FreePurchseNotificationSource>().WithInterfaces());
        order.At(140, c => c.Bind<WebShop>().WithInterfaces());
        order.At(140, c => c.Bind<PaymentManagerXSollaWindows>().WithInterfaces());
        order.At(141, c => c.Bind<ShopController>().WithInterfaces());
        order.At(142, c => c.Bind<ShopOffersController>().WithInterfaces());
        order.At(146, c => c.Bind<InGameEventsController>().WithInterfaces());
        order.At(150, c => c.Bind<ShowOfferLogic>().WithInterfaces());
        order.At(154, c => c.Bind<PaymentTransactionStorage>().WithInterfaces());

        order.AtEnd(c => c.Bind<InGameEventContext>());
        order.AtEnd(c => c.Bind<InGameEventFactory>());
        order.AtEnd(c => c.Bind<ClientInGameEvent.Factory>());
        order.AtEnd(c => c.Bind<LegacyBattlePassInGameEvent.Factory>());
        order.AtEnd(c => c.Bind<OfferInGameEvent.Factory>());
        order.AtEnd(c => c.Bind<DoubleOfferInGameEvent.Factory>());
        order.AtEnd(c => c.Bind<InternalStorePurchaseItem.InternalStoreFactory>());
        order.AtEnd(c => c.Bind<InternalStorePurchaseItem_Boost.InternalStoreFactory_Boost>());
        order.AtEnd(c => c.Bind<InternalStorePurchaseItem_DailyFree.InternalStoreFactory_DailyFree>());
        order.AtEnd(c => c.Bind<ExternalStorePurchaseItem.ExternalStoreItemFactory>());
        order.AtEnd(c => c.Bind<PremiumStorePurchaseItem.PremiumStoreItemFactory>());
        order.AtEnd(c => c.Bind<SuperPremiumStorePurchaseItem.PremiumStoreItemFactory>());
        order.AtEnd(c => c.Bind<OfferStorePurchaseItem.OfferStorePurchaseItemFactory>());
        order.AtEnd(c => c.Bind<DoubleOfferItem.DoubleOfferItemFactory>());
    }
}
