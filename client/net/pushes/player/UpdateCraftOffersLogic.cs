namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Craft;
using Korvo.Remote;

/// <summary>Receives the offers to improve the results of crafts.</summary>
public sealed class UpdateCraftOffersLogic(AsyncDeserialize deserialize, OfferStorage offers) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<CraftOffersContainer>(jsonObject, offers.UpdateOffers);
}
