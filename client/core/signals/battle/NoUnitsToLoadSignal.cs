namespace Korvo.Core.Signals;

/// <summary>The battle is already over. The loading screen must not wait for its units.</summary>
public sealed class NoUnitsToLoadSignal : IGameSignal;
