namespace Korvo.Core.Signals;

/// <summary>The model of the hero on the screen will be created again. Raised as null.</summary>
public sealed class SynchronizeUnitModelSignal : IGameSignal;
