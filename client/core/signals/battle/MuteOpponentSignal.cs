namespace Korvo.Core.Signals;

/// <summary>The opponent's emoticons were muted or unmuted.</summary>
public sealed class MuteOpponentSignal : IGameSignal;
