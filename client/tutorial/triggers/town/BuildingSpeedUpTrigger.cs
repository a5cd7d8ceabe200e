namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>An upgrade was finished at once.</summary>
[Unused]
public sealed class BuildingSpeedUpTrigger : SignalTrigger<BuildingSpeedUpSignal>;
