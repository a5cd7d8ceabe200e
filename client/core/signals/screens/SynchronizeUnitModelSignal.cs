namespace Korvo.Core.Signals;

/// <summary>The model of the hero on the screen will be created again. Subscribers receive null.</summary>
public sealed class SynchronizeUnitModelSignal : IGameSignal;
