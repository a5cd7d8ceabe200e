namespace Korvo.Core.Signals;

using Korvo.Game.InGameEvents;

/// <summary>The time of an event in the game has run out.</summary>
public sealed class EventEndedSignal : IGameSignal
{
    public BaseInGameEvent Event;
}
