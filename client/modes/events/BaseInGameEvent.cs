namespace Korvo.Game.InGameEvents;

/// <summary>Something that goes on in the game for some days.</summary>
public class BaseInGameEvent
{
    public virtual string EventId { get; init; }
}
