namespace Korvo.Remote;

/// <summary>The open offers to exchange crafted items for better ones.</summary>
public sealed class CraftOffersContainer
{
    public List<CraftOfferDto> CraftOffers;
}
