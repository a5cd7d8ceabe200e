namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Fires when a trade with a citizen has been completed.</summary>
public sealed class RequestCompleteTrigger : SignalTrigger<RequestCompleteSignal>;
