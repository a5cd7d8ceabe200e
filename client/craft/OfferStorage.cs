namespace Korvo.Game.Craft;

using Korvo.Game.DTO;
using Korvo.Game.ProfileWindow;
using Korvo.Remote;

/// <summary>The offers to take, for a price, a better result than a craft has given.</summary>
public sealed class OfferStorage(ItemFactory itemFactory, ArtifactsStorage artifactsStorage)
{
    public List<OfferItem> Offers { get; private set; } = [];

    /// <summary>Those that have not run out, and whose items the player still has.</summary>
    public List<OfferItem> ActiveOffer { get; private set; } = [];

    public void UpdateOffers(CraftOffersContainer container)
    {
        Offers = (container.CraftOffers ?? []).ConvertAll(offer => new OfferItem(offer, itemFactory));
        ProcessOffers();
    }

    public void ProcessOffers() =>
        ActiveOffer = Offers.FindAll(offer => offer.SecondsToEnd > 0 && offer.ItemId.Exists(uid => artifactsStorage.GetItemByUid(uid) != null));
}
