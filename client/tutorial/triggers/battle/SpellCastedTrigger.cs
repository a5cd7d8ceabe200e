namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>The player has cast a spell.</summary>
[Unused]
public sealed class SpellCastedTrigger : SignalTrigger<SpellCastedSignal>;
