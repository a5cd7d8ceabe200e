namespace Korvo.Core.Signals;

/// <summary>A citizen has requested an item.</summary>
public sealed class RequestCreatedSignal : IGameSignal;
