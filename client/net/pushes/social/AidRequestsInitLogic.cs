namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Receives all aid requests of the clan's members.</summary>
public sealed class AidRequestsInitLogic(AsyncDeserialize deserialize, AidRequestsConroller aid) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<AidRequestsDto>(jsonObject, aid.UpdateData);
}
