namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>Receives the address of the server on which the player's battle starts.</summary>
public sealed class BattleInviteLogic(AsyncDeserialize deserialize, BattleStarterController battleStarter)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<ServerInviteCallbackModel>(jsonObject, battleStarter.ServerConnect);
}
