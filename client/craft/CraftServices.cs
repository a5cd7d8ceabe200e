namespace Korvo.App;

using Korvo.Game.Craft;

/// <summary>The project's services for crafting.</summary>
sealed class CraftServices : IProjectServices
{
    public void AddTo(ServiceOrder order)
    {
        order.At(74, c => c.Bind<CraftStorage>());
        order.At(90, c => c.Bind<OfferStorage>());
    }
}
