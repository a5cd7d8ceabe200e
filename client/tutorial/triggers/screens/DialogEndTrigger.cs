namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Fires when any dialogue has ended.</summary>
public sealed class DialogEndTrigger : SignalTrigger<DialogEndSignal>;
