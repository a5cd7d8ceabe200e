namespace Korvo.Net;

using Korvo.Core;
using Korvo.Game.InGameEvents;

/// <summary>Receives the running events of the game.</summary>
public sealed class UpdateInGameEventsLogic(AsyncDeserialize deserialize, InGameEventsStorage events) : IClientLogic
{
    public void Event(string jsonObject) => deserialize.Convert<List<InGameEventDto>>(jsonObject, events.UpdateEvents);
}
