namespace Korvo.Core.Signals;

/// <summary>An upgrade of a building was finished for currency.</summary>
public sealed class BuildingSpeedUpSignal : IGameSignal;
