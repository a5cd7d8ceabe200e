namespace Korvo.Core.Signals;

/// <summary>The battle is over, so no code needs to wait for its units to load.</summary>
public sealed class NoUnitsToLoadSignal : IGameSignal;
