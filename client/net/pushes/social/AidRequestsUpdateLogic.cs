namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Receives an aid request that is new, or to which a member has contributed.</summary>
public sealed class AidRequestsUpdateLogic(AsyncDeserialize deserialize, AidRequestsConroller aid) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<AidInquiryUpdateModel>(
            jsonObject,
            record => aid.UpdateDataWithNotification(record.UpdatedRequest)
        );
}
