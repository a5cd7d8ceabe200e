namespace Korvo.Remote;

/// <summary>The offers to craft on order that are open now.</summary>
public sealed class CraftOffersContainer
{
    public List<CraftOfferDto> CraftOffers;
}
