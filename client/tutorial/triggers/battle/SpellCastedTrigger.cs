namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>The player has cast a spell.</summary>
public sealed class SpellCastedTrigger : SignalTrigger<SpellCastedSignal>;
