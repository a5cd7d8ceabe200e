namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Shop;
using Korvo.Remote;

/// <summary>Learns how a purchase in the web shop has ended.</summary>
public sealed class XsollaPurchaseCompleteLogic(AsyncDeserialize deserialize, ShopController shop) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<PurchaseResponseDto>(jsonObject, shop.PurchaseComplete);
}
