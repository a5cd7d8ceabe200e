namespace Korvo.Core.Signals;

/// <summary>The connection was restored without a restart. Subscribers receive null.</summary>
public sealed class FastReconnectCompleteSignal : IGameSignal;
