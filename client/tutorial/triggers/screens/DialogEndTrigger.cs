namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>A dialogue has closed.</summary>
public sealed class DialogEndTrigger : SignalTrigger<DialogEndSignal>;
