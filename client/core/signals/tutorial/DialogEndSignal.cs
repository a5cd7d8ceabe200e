namespace Korvo.Core.Signals;

/// <summary>A dialogue has closed.</summary>
public sealed class DialogEndSignal : IGameSignal;
