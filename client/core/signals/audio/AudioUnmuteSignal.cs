namespace Korvo.Core.Signals;

/// <summary>Asks to unmute all sounds.</summary>
public sealed class AudioUnmuteSignal : IGameSignal;
