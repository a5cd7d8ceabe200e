namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Takes the requests to join clans.</summary>
public sealed class ClanRequestsUpdateLogic(ClansController clans, AsyncDeserialize deserialize) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<JoinRequestsResultModel>(jsonObject, clans.UpdateRequestData);
}
