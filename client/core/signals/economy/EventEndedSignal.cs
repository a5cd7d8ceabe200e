namespace Korvo.Core.Signals;

using Korvo.Game.InGameEvents;

/// <summary>A timed event has ended.</summary>
public sealed class EventEndedSignal : IGameSignal
{
    public BaseInGameEvent Event;
}
