namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote.RemoteData;
using Korvo.Social;

/// <summary>Takes the player's clan, or that he has none.</summary>
public sealed class ClanUpdateLogic(ClansController clans, AsyncDeserialize deserialize) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<ClanPrivateModel>(jsonObject, clans.UpdateData);
}
