namespace Korvo.Core.Signals;

/// <summary>The shown hero's model is about to be rebuilt. Raised as null.</summary>
public sealed class SynchronizeUnitModelSignal : IGameSignal;
