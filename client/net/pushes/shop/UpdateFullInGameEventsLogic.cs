namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.InGameEvents;

/// <summary>Takes the events that offer an earlier season's pass again.</summary>
public sealed class UpdateFullInGameEventsLogic(AsyncDeserialize deserialize, InGameEventsStorage events) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<LegacyBattlePassDTO>(jsonObject, events.UpdateEvents);
}
