namespace Korvo.Game.Craft;

using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Remote;

/// <summary>The offers to improve the results of crafts for a price.</summary>
public sealed class OfferStorage(ItemFactory itemFactory, ArtifactsStorage artifactsStorage)
{
    public List<OfferItem> Offers { get; private set; } = [];

    /// <summary>The offers that have not expired, and whose items the player still has.</summary>
    public List<OfferItem> ActiveOffer { get; } = [];

    public void UpdateOffers(CraftOffersContainer container)
    {
        Offers = (container.CraftOffers ?? []).ConvertAll(offer => new OfferItem(offer, itemFactory));
        ProcessOffers();
    }

    public void ProcessOffers()
    {
        ActiveOffer.Clear();
        foreach (var offer in Offers)
        {
            if (IsOutdatedOffer(offer))
                continue;

            var ownedItems = offer.ItemId.Select(artifactsStorage.GetItemByUid).Where(item => item != null).ToList();
            if (ownedItems.Count == 0)
                continue;

            offer.InitRealItems(ownedItems);
            ActiveOffer.Add(offer);
        }
    }

    /// <summary>Removes an offer after the player's answer, before the server sends a new list.</summary>
    public void RemoveOffer(string offerId) => Offers.RemoveAll(offer => offer.Id == offerId);

    static bool IsOutdatedOffer(OfferItem offer) => offer.SecondsToEnd <= 0;
}
