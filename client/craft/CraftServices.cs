namespace Korvo.App;

using Korvo.Game.Controllers;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;

/// <summary>The project's services for crafting.</summary>
sealed class CraftServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(73, c => c.Bind<CraftSlotHandler>());
        order.At(74, c => c.Bind<CraftStorage>());
        order.At(90, c => c.Bind<OfferStorage>());
        order.At(121, c => c.Bind<NewRecipeNotificationSource>().WithInterfaces());
        order.At(138, c => c.Bind<RuneController>());
        order.At(139, c => c.Bind<EnchantsController>().WithInterfaces());
        order.At(140, c => c.Bind<AccelerateScrollsController>());
        order.At(145, c => c.Bind<OfferController>().WithInterfaces());
        order.At(160, c => c.Bind<CraftController>().WithInterfaces());

        order.AtEnd(c => c.Bind<CraftNotifier>());
        order.AtEnd(c => c.Bind<CraftStatistics>());
        order.AtEnd(c => c.Bind<CraftSlot.Factory>());
        order.AtEnd(c => c.Bind<MergeProcess.Factory>());
        order.AtEnd(c => c.Bind<CraftData.Factory>());
        order.AtEnd(c => c.Bind<CraftItem.Services>());
        order.AtEnd(c => c.Bind<CraftItem.Factory>());
        order.AtEnd(c => c.Bind<ExpeditionItem.FactoryExpedition>());
        order.AtEnd(c => c.Bind<ShortCraftItem.Factory>());
        order.AtEnd(c => c.Bind<CraftDetailedInfo.Factory>());
    }
}
