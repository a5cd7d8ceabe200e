namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Fires when the player has bought a craft slot.</summary>
[Unused]
public sealed class CraftSlotBuyCompleteTrigger : SignalTrigger<CraftSlotBuyCompleteSignal>;
