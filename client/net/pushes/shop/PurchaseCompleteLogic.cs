namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.Shop;
using Korvo.Remote;

/// <summary>Receives the result of a purchase with real money.</summary>
public sealed class PurchaseCompleteLogic(AsyncDeserialize deserialize, ShopController shop) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<PurchaseResponseDto>(jsonObject, shop.PurchaseComplete);
}
