namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Remote;

/// <summary>Takes the offers to craft on order.</summary>
public sealed class UpdateCraftOffersLogic(AsyncDeserialize deserialize, OfferStorage offers) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<CraftOffersContainer>(jsonObject, offers.UpdateOffers);
}
