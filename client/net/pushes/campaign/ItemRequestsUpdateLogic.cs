namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.ItemRequests;

/// <summary>Learns who wants to trade.</summary>
public sealed class ItemRequestsUpdateLogic(AsyncDeserialize deserialize, ItemRequestsController itemRequests)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PlayerCityRequestsClientView>(jsonObject, itemRequests.UpdateData);
}
