namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Receives the player's new aid credits. The server sends them at the start of each day.</summary>
public sealed class AidCreditsUpdateLogic(AsyncDeserialize deserialize, AidRequestsConroller aid) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<AidInquiryCreditResetModel>(jsonObject, aid.UpdateCredits);
}
