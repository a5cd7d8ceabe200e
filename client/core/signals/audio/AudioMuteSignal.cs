namespace Korvo.Core.Signals;

/// <summary>Silences everything.</summary>
public sealed class AudioMuteSignal : IGameSignal;
