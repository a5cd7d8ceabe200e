namespace Korvo.Core.Signals;

/// <summary>The server has replied to the delivery of an item to a citizen.</summary>
public sealed class RequestCompleteSignal : IGameSignal;
