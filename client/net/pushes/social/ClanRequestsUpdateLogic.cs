/*
 * Hands the pushed join requests to ClansController, which also receives the clan itself from
 * ClanUpdateLogic.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Receives the requests to join a clan.</summary>
public sealed class ClanRequestsUpdateLogic(ClansController clans, AsyncDeserialize deserialize) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<JoinRequestsResultModel>(jsonObject, clans.UpdateRequestData);
}
