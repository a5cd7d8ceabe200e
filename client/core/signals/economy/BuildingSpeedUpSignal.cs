namespace Korvo.Core.Signals;

/// <summary>The player has paid to finish the upgrade of a building.</summary>
public sealed class BuildingSpeedUpSignal : IGameSignal;
