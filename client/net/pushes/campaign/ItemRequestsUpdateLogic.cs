/*
 * Converts the text to a PlayerCityRequestsClientView and passes the whole view to
 * ItemRequestsController, which does the actual update.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.ItemRequests;

/// <summary>Receives the citizens' requests for items.</summary>
public sealed class ItemRequestsUpdateLogic(AsyncDeserialize deserialize, ItemRequestsController itemRequests)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<PlayerCityRequestsClientView>(jsonObject, itemRequests.UpdateData);
}
