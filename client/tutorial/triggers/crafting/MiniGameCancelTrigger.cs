namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Fires when the player has left the forge.</summary>
[Unused]
public sealed class MiniGameCancelTrigger : SignalTrigger<MiniGameCancelEvent>;
