namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Fires when the player has changed his selection of spells.</summary>
[Unused]
public sealed class DeckUpdateTrigger : SignalTrigger<DeckUpdateSignal>;
