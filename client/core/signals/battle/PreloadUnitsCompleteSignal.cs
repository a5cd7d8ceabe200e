namespace Korvo.Core.Signals;

/// <summary>All units of the battle have their models.</summary>
public sealed class PreloadUnitsCompleteSignal : IGameSignal;
