/*
 * Converts each update to a BattleUpdateModel for BattleEventsController, which also takes the
 * battle's new rounds, private updates and result.
 */
namespace Korvo.Net;

using Korvo.Battle;
using Korvo.Core;
using Korvo.Remote;

/// <summary>Receives one update of the battle.</summary>
public sealed class BattleUpdateLogic(AsyncDeserialize deserialize, BattleEventsController battleEvents) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<BattleUpdateModel>(jsonObject, battleEvents.Update);
}
