namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Takes the credits of a new day.</summary>
public sealed class AidCreditsUpdateLogic(AsyncDeserialize deserialize, AidRequestsConroller aid) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<AidInquiryCreditResetModel>(jsonObject, aid.UpdateCredits);
}
