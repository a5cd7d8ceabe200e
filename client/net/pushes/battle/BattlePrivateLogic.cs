namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>Receives the part of a battle update that only this player may see.</summary>
public sealed class BattlePrivateLogic(AsyncDeserialize deserialize, BattleEventsController battleEvents) : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<BattlePrivateModel>(jsonObject, battleEvents.PrivateUpdate);
}
