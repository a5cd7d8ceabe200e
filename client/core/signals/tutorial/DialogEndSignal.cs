namespace Korvo.Core.Signals;

/// <summary>A dialogue was closed or cancelled.</summary>
public sealed class DialogEndSignal : IGameSignal;
