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
        order.At(74, c => c.Bind<CraftStorage>());
        order.At(90, c => c.Bind<OfferStorage>());
        order.At(138, c => c.Bind<RuneController>());
        order.At(140, c => c.Bind<AccelerateScrollsController>());

        order.AtEnd(c => c.Bind<CraftItem.Factory>());
        order.AtEnd(c => c.Bind<ShortCraftItem.Factory>());
        order.AtEnd(c => c.Bind<CraftDetailedInfo.Factory>());
    }
}
