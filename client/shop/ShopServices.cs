/*
 * Registers the shop's classes in two groups. AddAt gives a service a number that fixes its turn
 * among the services of the whole project, while AddLast takes the event context and the
 * factories, which need no turn. The numbers follow the flow of data: the item factory, the shop's
 * storage, the storage for events, and then the controllers that work on them.
 */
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
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(50, c => c.Bind<PurchaseItemFactory>());
        // ShopStorage takes the PurchaseItemFactory in its constructor. It implements no
        // interface, so it is bound by its own type only.
        order.AddAt(89, c => c.Bind<ShopStorage>());
        order.AddAt(91, c => c.Bind<PremiumStorage>());
        order.AddAt(110, c => c.Bind<PersonalStoreReferncesStorage>().WithInterfaces());
        order.AddAt(112, c => c.Bind<PremiumServiceContext>());
        order.AddAt(113, c => c.Bind<PremiumService>().WithInterfaces());
        order.AddAt(114, c => c.Bind<SuperPremiumService>().WithInterfaces());
        order.AddAt(117, c => c.Bind<PlatformEventController>().WithInterfaces());
        order.AddAt(118, c => c.Bind<InGameEventsStorage>().WithInterfaces());
        order.AddAt(124, c => c.Bind<FreePurchseNotificationSource>().WithInterfaces());
        order.AddAt(140, c => c.Bind<WebShop>().WithInterfaces());
        order.AddAt(140, c => c.Bind<PaymentManagerXSollaWindows>().WithInterfaces());
        order.AddAt(141, c => c.Bind<ShopController>().WithInterfaces());
        // Its Initialize only subscribes to ShopStorage.OnUpdated and does not read offers that
        // are already there, so an update raised before this turn creates no events until the next
        // update. It writes to InGameEventsStorage, which has the earlier number 118.
        order.AddAt(142, c => c.Bind<ShopOffersController>().WithInterfaces());
        order.AddAt(146, c => c.Bind<InGameEventsController>().WithInterfaces());
        order.AddAt(150, c => c.Bind<ShowOfferLogic>().WithInterfaces());
        order.AddAt(154, c => c.Bind<PaymentTransactionStorage>().WithInterfaces());

        // The order of these does not matter.
        order.AddLast(c => c.Bind<InGameEventContext>());
        order.AddLast(c => c.Bind<InGameEventFactory>());
        order.AddLast(c => c.Bind<ClientInGameEvent.Factory>());
        order.AddLast(c => c.Bind<LegacyBattlePassInGameEvent.Factory>());
        order.AddLast(c => c.Bind<OfferInGameEvent.Factory>());
        order.AddLast(c => c.Bind<DoubleOfferInGameEvent.Factory>());
        order.AddLast(c => c.Bind<InternalStorePurchaseItem.InternalStoreFactory>());
        order.AddLast(c => c.Bind<InternalStorePurchaseItem_Boost.InternalStoreFactory_Boost>());
        order.AddLast(c => c.Bind<InternalStorePurchaseItem_DailyFree.InternalStoreFactory_DailyFree>());
        order.AddLast(c => c.Bind<ExternalStorePurchaseItem.ExternalStoreItemFactory>());
        order.AddLast(c => c.Bind<PremiumStorePurchaseItem.PremiumStoreItemFactory>());
        // This factory has the same name as the one for premium above, so only the outer class
        // tells the two apart.
        order.AddLast(c => c.Bind<SuperPremiumStorePurchaseItem.PremiumStoreItemFactory>());
        order.AddLast(c => c.Bind<OfferStorePurchaseItem.OfferStorePurchaseItemFactory>());
        order.AddLast(c => c.Bind<DoubleOfferItem.DoubleOfferItemFactory>());
    }
}
