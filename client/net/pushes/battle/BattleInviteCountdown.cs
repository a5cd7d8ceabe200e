namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>Receives the seconds until a rated battle starts.</summary>
public sealed class BattleInviteCountdown(AsyncDeserialize deserialize, PvPMatchmakingModel matchmaking) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<RemoteModel>(jsonObject, record => matchmaking.OnCountdownTickEvent(record));
}
