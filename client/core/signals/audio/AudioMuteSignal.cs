namespace Korvo.Core.Signals;

/// <summary>Asks to mute all sounds.</summary>
public sealed class AudioMuteSignal : IGameSignal;
