namespace Korvo.Core.Signals;

/// <summary>The connection was restored without a restart. Raised as null.</summary>
public sealed class FastReconnectCompleteSignal : IGameSignal;
