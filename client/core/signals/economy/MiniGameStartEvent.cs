namespace Korvo.Core.Signals;

/// <summary>The player starts the forge's mini game.</summary>
public sealed class MiniGameStartEvent : IGameSignal;
