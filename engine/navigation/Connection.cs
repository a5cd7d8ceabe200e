namespace Korvo.Engine;

/// <summary>A way from one node to another: taken on an event or, without one, after some seconds.</summary>
public sealed record Connection([property: Names(NamesAttribute.Message)] string EventName, float Seconds, Node Target);
