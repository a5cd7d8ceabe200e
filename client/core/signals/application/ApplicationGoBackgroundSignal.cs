namespace Korvo.Core.Signals;

/// <summary>The player has left the game for another window.</summary>
public sealed class ApplicationGoBackgroundSignal : IGameSignal;
