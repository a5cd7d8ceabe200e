namespace Korvo.Core.Signals;

/// <summary>The player's limits have changed.</summary>
public sealed class PlayerLimitsUpdateSignal : IGameSignal;
