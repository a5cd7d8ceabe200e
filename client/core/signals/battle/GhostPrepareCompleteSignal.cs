namespace Korvo.Core.Signals;

/// <summary>The previews that the player places on the arena exist.</summary>
public sealed class GhostPrepareCompleteSignal : IGameSignal;
