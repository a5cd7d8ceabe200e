namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>The player has left the queue for rated battles.</summary>
public sealed class PvpLeaveQueueLogic(AsyncDeserialize deserialize, BattleStarterController battleStarter)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<RemoteModel>(jsonObject, battleStarter.PvpCancelCallback);
}
