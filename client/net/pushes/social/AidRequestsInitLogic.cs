namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Takes all that the members of the clan ask for.</summary>
public sealed class AidRequestsInitLogic(AsyncDeserialize deserialize, AidRequestsConroller aid) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<AidRequestsDto>(jsonObject, aid.UpdateData);
}
