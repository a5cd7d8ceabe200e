namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.InGameEvents;

/// <summary>Receives the events in which the battle pass of an earlier season is available again.</summary>
public sealed class UpdateFullInGameEventsLogic(AsyncDeserialize deserialize, InGameEventsStorage events) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<LegacyBattlePassDTO>(jsonObject, events.UpdateEvents);
}
