namespace Korvo.App;

using Korvo.Game.InGameEvents;
using Korvo.Game.Shop;

/// <summary>The project's services for the shop.</summary>
sealed class ShopServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(89, c => c.Bind<ShopStorage>());
        order.At(110, c => c.Bind<PersonalStoreReferncesStorage>().WithInterfaces());
        order.At(118, c => c.Bind<InGameEventsStorage>().WithInterfaces());
        order.At(141, c => c.Bind<ShopController>().WithInterfaces());
        order.AtEnd(c => c.Bind<ClosedShop>().WithInterfaces());
    }
}
