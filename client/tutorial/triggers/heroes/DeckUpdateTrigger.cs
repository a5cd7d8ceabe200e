namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>The player has changed his spells.</summary>
[Unused]
public sealed class DeckUpdateTrigger : SignalTrigger<DeckUpdateSignal>;
