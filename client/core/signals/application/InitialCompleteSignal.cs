namespace Korvo.Core.Signals;

/// <summary>The start-up has finished.</summary>
public sealed class InitialCompleteSignal : IGameSignal;
