namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Takes how the fight against the clan's boss stands.</summary>
public sealed class ClanChestUpdateLogic(AsyncDeserialize deserialize, ClansController clans) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<ClanChestModel>(jsonObject, clans.UpdateBossChestData);
}
