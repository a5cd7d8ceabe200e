namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Fires when the player has cast a spell.</summary>
[Unused]
public sealed class SpellCastedTrigger : SignalTrigger<SpellCastedSignal>;
