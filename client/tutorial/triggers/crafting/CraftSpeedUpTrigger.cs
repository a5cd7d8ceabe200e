namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Fires when the player has sped up a craft.</summary>
[Unused]
public sealed class CraftSpeedUpTrigger : SignalTrigger<CraftReceivedSpeedUpSignal>;
