/*
 * Registers the crafting services with the project. Numbered entries share one sequence with the
 * other subsystems, so a new number has to fit theirs too. The entries without a number are mostly
 * factories that create slots, items and recipe data on demand.
 */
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
        // Lower numbers are initialized and updated first, together with the services of all other subsystems.
        order.AddAt(73, c => c.Bind<CraftSlotHandler>());
        // The storage receives CraftSlotHandler in its constructor and hands running crafts to it,
        // so the handler has the lower number.
        order.AddAt(74, c => c.Bind<CraftStorage>());
        order.AddAt(90, c => c.Bind<OfferStorage>());
        order.AddAt(121, c => c.Bind<NewRecipeNotificationSource>().WithInterfaces());
        order.AddAt(138, c => c.Bind<RuneController>());
        order.AddAt(139, c => c.Bind<EnchantsController>().WithInterfaces());
        order.AddAt(140, c => c.Bind<AccelerateScrollsController>());
        order.AddAt(145, c => c.Bind<OfferController>().WithInterfaces());
        order.AddAt(160, c => c.Bind<CraftController>().WithInterfaces());

        // The order of these does not matter.
        order.AddLast(c => c.Bind<CraftNotifier>());
        order.AddLast(c => c.Bind<CraftStatistics>());
        order.AddLast(c => c.Bind<CraftSlot.Factory>());
        order.AddLast(c => c.Bind<MergeProcess.Factory>());
        // CraftStorage creates one CraftData per building with this, and another for the tab of
        // all buildings.
        order.AddLast(c => c.Bind<CraftData.Factory>());
        order.AddLast(c => c.Bind<CraftItem.Services>());
        order.AddLast(c => c.Bind<CraftItem.Factory>());
        order.AddLast(c => c.Bind<ExpeditionItem.FactoryExpedition>());
        order.AddLast(c => c.Bind<ShortCraftItem.Factory>());
        order.AddLast(c => c.Bind<CraftDetailedInfo.Factory>());
    }
}
