namespace Korvo.Engine;

/// <summary>A route to another node. It is taken on an event or, without an event name, after some seconds.</summary>
public sealed record Connection(
    [property: RefersTo(RefersToAttribute.Message)] string EventName,
    float Seconds,
    Node Target
);
