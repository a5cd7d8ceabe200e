namespace Korvo.Tutorial;

using Korvo.Core.Signals;

/// <summary>Citizens have new wishes.</summary>
[Unused]
public sealed class RequestCreatedTrigger : SignalTrigger<RequestCreatedSignal>;
