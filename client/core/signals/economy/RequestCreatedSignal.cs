namespace Korvo.Core.Signals;

/// <summary>A citizen asks for an item.</summary>
public sealed class RequestCreatedSignal : IGameSignal;
