namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Fires when the player has collected any crafted item.</summary>
[Unused]
public sealed class CraftReceivedTrigger : SignalTrigger<CraftReceivedCompleteSignal>;
