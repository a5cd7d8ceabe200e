namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>The player has bought a place to craft.</summary>
[Unused]
public sealed class CraftSlotBuyCompleteTrigger : SignalTrigger<CraftSlotBuyCompleteSignal>;
