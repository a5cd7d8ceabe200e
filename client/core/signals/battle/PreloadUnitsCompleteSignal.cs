namespace Korvo.Core.Signals;

/// <summary>The models of all units in the battle were loaded.</summary>
public sealed class PreloadUnitsCompleteSignal : IGameSignal;
