namespace Korvo.Game.Craft;

using Korvo.Game.DTO;
using Korvo.Remote;

/// <summary>The offers to craft on order.</summary>
public sealed class OfferStorage
{
    public List<CraftOfferDto> Offers { get; private set; } = [];

    public void UpdateOffers(CraftOffersContainer container) => Offers = container.CraftOffers ?? [];
}
