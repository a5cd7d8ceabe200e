namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>Learns on which server a battle waits for the player.</summary>
public sealed class BattleInviteLogic(AsyncDeserialize deserialize, BattleStarterController battleStarter)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<ServerInviteCallbackModel>(jsonObject, battleStarter.ServerConnect);
}
