namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>Takes the seconds that are left before a rated battle.</summary>
public sealed class BattleInviteCountdown(AsyncDeserialize deserialize, PvPMatchmakingModel matchmaking) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<RemoteModel>(jsonObject, record => matchmaking.OnCountdownTickEvent(record));
}
