namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>Receives the reply to the request to join the queue for rated battles.</summary>
public sealed class PvpJoinedQueueLogic(AsyncDeserialize deserialize, BattleStarterController battleStarter)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<RemoteModel>(jsonObject, battleStarter.PvpBattleJoinedQueueCallback);
}
