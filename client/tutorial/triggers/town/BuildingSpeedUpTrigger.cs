namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Fires when the player has sped up the upgrade of a building.</summary>
[Unused]
public sealed class BuildingSpeedUpTrigger : SignalTrigger<BuildingSpeedUpSignal>;
