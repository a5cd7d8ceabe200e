namespace Korvo.Engine;

/// <summary>
/// A route to another node. The graph follows it when the event is sent or, without an event name, after a delay.
/// </summary>
public sealed record Connection(
    [property: RefersTo(RefersToAttribute.Message)] string EventName,
    float Seconds,
    Node Target
);
