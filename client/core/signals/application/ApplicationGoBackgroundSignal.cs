namespace Korvo.Core.Signals;

/// <summary>The player has switched to another window.</summary>
public sealed class ApplicationGoBackgroundSignal : IGameSignal;
