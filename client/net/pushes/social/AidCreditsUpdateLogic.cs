namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Receives the player's aid credits at the start of a new day.</summary>
public sealed class AidCreditsUpdateLogic(AsyncDeserialize deserialize, AidRequestsConroller aid) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<AidInquiryCreditResetModel>(jsonObject, aid.UpdateCredits);
}
