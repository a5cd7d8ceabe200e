namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Receives the progress of the clan's fight against its boss.</summary>
public sealed class ClanChestUpdateLogic(AsyncDeserialize deserialize, ClansController clans) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<ClanChestModel>(jsonObject, clans.UpdateBossChestData);
}
