namespace Korvo.Core.Signals;

/// <summary>The player begins to forge a piece by hand.</summary>
public sealed class MiniGameStartEvent : IGameSignal;
