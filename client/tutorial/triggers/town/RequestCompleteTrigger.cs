namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>A citizen has got what he asked for.</summary>
public sealed class RequestCompleteTrigger : SignalTrigger<RequestCompleteSignal>;
